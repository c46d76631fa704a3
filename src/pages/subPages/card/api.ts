import { app } from '@/common/app'
import { COUPON_LISTS } from '@/components/coupon/terms'
import { untilShort } from '@/common/pagedList'
import type { Point } from '@/common/place'
import type { Numeric, PageOf } from '@/common/records'
import { expectRecord, listOf, within, withLists } from '@/common/values'
import type { HeldCard } from '@/components/card/api'
import type { UserCoupon } from '@/components/coupon/userCoupon'

/** A kind of multi-use cards on sale. */
export interface CardClass {
  card_class_id: Numeric
  name?: string
  /** Above the name. */
  alias_title?: string
  image?: string
  /** Of the texts on the picture. */
  color?: string
}

export const fetchCardClasses = async () =>
  listOf((await app._getP<CardClass[] | null>('card.card/index')).data)

/** A store that takes a card. */
export interface CardStore extends Partial<Point> {
  id: Numeric
  store_id: Numeric
  bus_id: Numeric
  name?: string
  storelogo?: string
  /** 1 open now, 2 resting. */
  week?: Numeric
  /** Kilometres. */
  width?: Numeric
  mobile?: string
  store_introduce?: string
  detailed_address?: string
}

interface StoreSearch extends Partial<Point> {
  list_rows: number
  card_class_id?: Numeric
  card_id?: Numeric
  store_name?: string
}

export const fetchCardStores = async (search: StoreSearch) =>
  listOf((await app._getP<PageOf<CardStore> | null>('card.card/cardBusiness', { ...search })).data?.data)

/** A card as it is sold. */
export interface CardOnSale {
  card_id: Numeric
  /** 1 a fixed number of uses, 2 uses that are bought by count. */
  type?: Numeric
  title?: string
  /** Uses of type 1. */
  number?: Numeric
  /** Of the card, or of one use. */
  unit_price?: Numeric
  /** HTML. */
  content?: string
  coupon?: Partial<UserCoupon>[]
  /** The free-bill campaign through which it is bought. */
  free_id?: Numeric
  /** Friends that are still missing there. */
  share_num?: Numeric
  pid_avatarUrl?: string
  pid_nickName?: string
}

export interface CardOffer {
  card_class_id?: string
  card_id?: string
  free_id?: string
  referee_id?: string
}

export const fetchCardsOnSale = async ({ card_class_id, card_id, free_id, referee_id }: CardOffer) => {
  const search = { card_class_id, card_id, free_id, referee_id }
  const { data } = await app._getP<CardOnSale[] | null>('card.card/cardDetail', search)
  return listOf(withLists(data, 'coupon', ...within('coupon', COUPON_LISTS)))
}

export interface Buyer {
  user_name?: string
  mobile?: string
}

export const fetchLastBuyer = async () =>
  (await app._getP<Buyer | null>('card.card/lastOrderInfo')).data ?? {}

export const fetchHeldCard = async (id: string) =>
  expectRecord((await app._getP<HeldCard>('card.card/cardShow', { id })).data)

/** What a clerk scans. */
export interface WriteOffCode {
  qrimg?: string
  /** Names this showing of the code; it can be used once. */
  index?: Numeric
}

/** Each call makes a new code, which is good for one write-off. */
export const fetchWriteOffCode = async (id: Numeric) =>
  expectRecord((await app._getP<WriteOffCode>('card.card/cardQrCode', { id })).data)

export interface WriteOffState {
  /** A clerk has used the code. */
  bool?: unknown
  /** Uses that were taken. */
  number?: Numeric
}

export const fetchWriteOffState = async (index: Numeric) =>
  (await app._postP<WriteOffState | null>('card.card/qrHx', { index })).data ?? {}

/** Gives the whole answer: its message is shown. */
export const exchangeCode = (code: string) => app._postP('card.card/codeExchange', { code })

export interface CardUse {
  bus_name?: string
  store_name?: string
  /** Unix seconds. */
  check_time?: Numeric
  /** Uses taken, and left afterwards. */
  hx_number?: Numeric
  have_number?: Numeric
}

const ROWS = 20

export const fetchCardUses = async (card_id: string, page: number) => {
  const search = { page, list_rows: ROWS, card_id }
  const { data } = await app._getP<PageOf<CardUse> | null>('card.card/useHit', search)
  return untilShort(data?.data, page, ROWS)
}

/** A customer's card as the merchant sees it. */
export interface ShownCard {
  /** The write-off that is under way. */
  index?: Numeric
  card_id?: Numeric
  avatarUrl?: string
  nickName?: string
  mobile?: string
  class_name?: string
  alias_title?: string
  title?: string
  image?: string
  /** Uses that are left. */
  number?: Numeric
}

export const fetchShownCard = async (card_user_id: string) =>
  expectRecord((await app._getP<ShownCard>('card.card/hxDetail', { card_user_id })).data)

export interface OwnStore {
  id: Numeric
  name?: string
}

export const fetchOwnStores = async (search: { card_id: Numeric; bus_id: Numeric }) =>
  listOf((await app._getP<OwnStore[] | null>('card.card/cardStore', search)).data)

export interface WriteOff {
  card_user_id?: string
  bus_id?: Numeric
  store_id?: Numeric
  hx_num: number
  index?: Numeric
}

/** Has to be sent before `takeUses`; by itself it takes none. */
export const announceUses = ({ index, hx_num }: WriteOff) =>
  app._postP('card.card/inputNumber', { index, hx_num })

export const takeUses = (record: WriteOff) => app._getP('card.card/hx', { ...record })
