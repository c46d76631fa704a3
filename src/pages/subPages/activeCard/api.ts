import { app } from '@/common/app'
import { beforeArrivals } from '@/common/matters'
import { fromCents, toCents } from '@/common/money'
import type { Numeric, PageOf, State, Switch } from '@/common/records'
import { expectRecord, isMissing, isSame, listOf, pageWithLists } from '@/common/values'
import type { ActivityCardRecord, CardFace } from '@/components/activityCard/api'

/** A card that the person holds. */
export interface UserActivityCardRecord extends CardFace {
  id: Numeric
  /** The kind of the card. */
  activity_cid?: Numeric
  card_no?: string
  /** 0 not bound, 1 bound, 2 activated. */
  status?: State<0 | 1 | 2>
  status_label?: string
  valid_time_start?: string
  valid_time_end?: string
}

/** A card that the person has bought, for themselves or for somebody else. */
export interface ActivityCardOrderRecord extends CardFace {
  id: Numeric
  create_time?: string
  order_status?: State<10 | 20 | 21 | 30 | 31>
  /** 0 none, 1 under way, 2 done, 3 failed. */
  is_has_refund?: State<0 | 1 | 2 | 3>
  refund_reject_reason?: string
  status?: State<0 | 1 | 2>
  pay_money?: Numeric
  /** 1: a refund may be asked for. */
  refund_status?: State<0 | 1>
  /** 1: number and password may be seen. */
  is_view?: Switch
}

export const fetchCard = async (id: string) =>
  expectRecord((await app._getP<ActivityCardRecord | null>('activityCard/detail', { id })).data)

export const fetchHeldCards = async (page: number, list_rows = 30) => {
  const query = { list_rows, page }
  const { data } = await app._getP<PageOf<UserActivityCardRecord> | null>('activityCard/myCardList', query)
  return pageWithLists(data)
}

export const fetchHeldCard = async (id: string) =>
  expectRecord((await app._getP<UserActivityCardRecord | null>('activityCard/cardDetail', { id })).data)

export interface CardUser {
  name?: string
  id_card?: string
  phone?: string
}

export const fetchCardUser = async (id: string) =>
  expectRecord((await app._getP<CardUser | null>('activityCard/viewCardUserInfo', { id })).data)

/** Not yet paid, called off, or given back. */
const UNHELD = [10, 20, 21, 31] as const

export const fetchCardOrders = async (page: number, list_rows = 10) => {
  const query = { list_rows, page }
  const tell = beforeArrivals('activityCards')
  const { data } = await app._getP<PageOf<ActivityCardOrderRecord> | null>('activityCard/orderList', query)
  const sheet = pageWithLists(data)
  const held = listOf(sheet?.data).filter(
    ({ order_status: status }) => !UNHELD.some((one) => isSame(status, one)),
  )
  tell((title) => held.some(({ card_title: own }) => isMissing(own) || own === title))
  return sheet
}

export interface CardKey {
  card_no?: string
  password?: string
}

export const fetchCardKey = async (id: Numeric) =>
  expectRecord((await app._getP<CardKey | null>('activityCard/viewCardPwd', { id })).data)

export const applyForRefund = ({ id: card_id, pay_money }: ActivityCardOrderRecord) =>
  app._postP('activityCard/refundApply', { card_id, refund_amount: Number(fromCents(toCents(pay_money))) })

export const bindCard = (key: Required<CardKey>) => app._postP('activityCard/exchangeCard', key)

export const activateCard = (id: string, user: CardUser) =>
  app._postP('activityCard/activeCard', { ...user, id })
