import { app } from '@/common/app'
import type { Point } from '@/common/place'
import type { ImageRecord, Numeric, PageOf, ServerLink, State, Switch } from '@/common/records'
import type { SendOptions } from '@/common/requests'
import { expectRecord, firstImage, isRecord, isSame, pageWithLists, withLists } from '@/common/values'
import { fetchStores } from '@/components/shop/api'

export interface Person {
  user_id?: Numeric
  nickName?: string
  avatarUrl?: string
}

/** Others have to buy an item through its buyer, one for each slot. */
export interface RefundSlot {
  /** 1: somebody has. */
  status?: Numeric
  user?: Person
  return_rule?: string
}

interface RowBase {
  /** 1 goods, else a multi-use card. */
  is_goods?: Switch
  free_id?: Numeric
  goods_id?: Numeric
  card_id?: Numeric
  /** People whose purchase is still on its way to be paid back, and those who have got their money. */
  have_num?: Numeric
  suc_num?: Numeric
  participate_num?: Numeric
  /** The queue; `mid` is a user's id. */
  order?: { user?: Person; mid?: Numeric }[]
  user?: Person
  mid?: Numeric
  surplus_share_num?: Numeric
  /** 2: the purchase has been paid back. */
  status?: State<1 | 2>
  counts?: RefundSlot[]
  /** For whom the purchase counted, and how much that one got. */
  pid_nickName?: string
  return_money?: Numeric
}

interface ItemRow extends RowBase {
  goods?: {
    goods_name?: string
    bus_id?: Numeric
    image?: ImageRecord[]
    sku?: { goods_price?: Numeric; line_price?: Numeric }[]
  }[]
  card?: { title?: string; unit_price?: Numeric; image?: ImageRecord[] }[]
}

export interface FreeBillItem extends RowBase {
  bus_id?: Numeric
  goods_name: string
  image: string
  goods_price?: Numeric
  line_price?: Numeric
}

export const isGoods = ({ is_goods }: RowBase) => isSame(is_goods, 1)

const toItem = ({ goods, card, ...row }: ItemRow): FreeBillItem => {
  if (!isGoods(row)) {
    const { title = '', unit_price: price, image } = card?.[0] ?? {}
    return { ...row, goods_name: title, image: firstImage(image), goods_price: price, line_price: price }
  }
  const { goods_name = '', image, sku } = goods?.[0] ?? {}
  const { goods_price, line_price } = sku?.[0] ?? {}
  return { ...row, goods_name, image: firstImage(image), goods_price, line_price }
}

const LISTS = ['order', 'counts', 'goods', 'goods.image', 'goods.sku', 'card', 'card.image'] as const

const toItems = (sheet: PageOf<ItemRow> | null | undefined, read = toItem): PageOf<FreeBillItem> => {
  const { data, ...paging } = pageWithLists(expectRecord(sheet), ...LISTS)
  return { ...paging, data: data.map(read) }
}

export interface Campaign {
  free?: { free_id?: Numeric }
  setting?: {
    cover?: (ImageRecord & { id?: Numeric; link?: string | ServerLink })[]
    /** What the campaign calls itself. */
    free?: string
    free_order?: string
    friend?: string
    myfree?: string
    /** Stands behind a count, and behind how many are missing. */
    a_word?: string
    n_myfree?: string
    new_user_can?: Switch
  }
  category?: { category_id: Numeric; sort_name?: string }[]
  number?: Numeric
  /** The first rows of its list. Without them people can still look at their purchases. */
  goods?: PageOf<FreeBillItem>
}

/** Nothing while no campaign runs. */
export const fetchCampaign = async (options?: SendOptions): Promise<Campaign | null> => {
  type Answer = Omit<Campaign, 'goods'> & { goods?: PageOf<ItemRow> }
  const { data } = await app._postP<Answer | [] | null>('free.Free/getFree', {}, options)
  if (!isRecord(data) || !Object.keys(data).length) return null
  const campaign = withLists(data as Answer, 'category', 'setting.cover')
  const read = (row: ItemRow) => ({ ...toItem(row), bus_id: row.goods?.[0]?.bus_id })
  return { ...campaign, goods: isRecord(campaign.goods) ? toItems(campaign.goods, read) : undefined }
}

/** Rows of every page that is asked for. */
export const PAGE = 3

const fetchSheet = async <Row>(route: string, free_id: Numeric | undefined, page: number, more = {}) =>
  (await app._postP<PageOf<Row> | null>(`free.Free/${route}`, { free_id, page, list_row: PAGE, ...more }))
    .data

export interface GoodsSearch extends Partial<Point> {
  free_id?: Numeric
  category_id: Numeric
  goods_name: string
  /** 1: the nearest first. */
  orderSort: number
}

export const fetchGoods = async ({ free_id, ...search }: GoodsSearch, page: number) =>
  toItems(await fetchSheet<ItemRow>('getWhereFreeGoods', free_id, page, search))

/** What friends have bought, and one's own purchases before and after they have been paid back. */
export const fetchPurchases = async (
  route: 'getFreeFriend' | 'ingFreeList' | 'sucFreeList',
  free_id: Numeric | undefined,
  page: number,
  list_row = PAGE,
) => toItems(await fetchSheet<ItemRow>(route, free_id, page, { list_row }))

export interface Success {
  user?: Person
  create_time?: string
  goods_name: string
  file_path: string
  share_num: Numeric
  return_money: Numeric
}

export const fetchSuccesses = async (
  free_id: Numeric | undefined,
  page: number,
): Promise<PageOf<Success>> => {
  type Row = ItemRow & { create_time?: string; share_num?: Numeric }
  const sheet = expectRecord(await fetchSheet<Row>('FreeSucAll', free_id, page))
  const { data } = pageWithLists(sheet, 'goods', 'goods.image', 'card', 'card.image')
  const rows = data.map((row) => {
    const { goods_name, image } = toItem(row)
    const { user, create_time, share_num, return_money } = row
    return {
      user,
      create_time,
      goods_name,
      file_path: image,
      share_num: share_num || '',
      return_money: return_money || '',
    }
  })
  return { ...sheet, data: rows }
}

export interface Share {
  user?: Person
  create_time?: string
  return_money?: Numeric
  /** 0: the money is still to come. */
  status?: Numeric
}

export const fetchShares = async (free_id: Numeric | undefined, page: number) =>
  pageWithLists(expectRecord(await fetchSheet<Share>('getShareList', free_id, page)))

/** Somebody who has bought an item. */
export interface FreeBillParticipant {
  user?: Person
  mid?: Numeric
  /** 1 waits, else the money has been paid back. */
  status?: State<1 | 2>
  /** The place in the queue, from 1. */
  id_sort?: Numeric
  surplus_share_num?: Numeric
  goods_id?: Numeric
  card_id?: Numeric
  free_id?: Numeric
}

export type ItemIds = Pick<FreeBillItem, 'goods_id' | 'card_id' | 'free_id'>

export const fetchParticipants = async (
  { goods_id, card_id, free_id }: ItemIds,
  status: Numeric,
  page: number,
) => {
  const search = { status, goods_id, card_id, free_id, page }
  const { data } = await app._postP<PageOf<FreeBillParticipant> | null>(
    'free.Free/FreeGoodsStatusNum',
    search,
  )
  return pageWithLists(expectRecord(data))
}

/** The picture of a code through which others buy; it counts for `referee_id`. */
export const fetchCode = async ({ goods_id, card_id, free_id }: ItemIds, referee_id?: Numeric) => {
  const offer = { goods_id, card_id, free_id, referee_id }
  return (await app._postP<string | null>('free.Free/freeGoodsQRCode', offer)).data
}

/** The stores that take an item. */
export const fetchMerchants = ({ bus_id, goods_id, card_id }: FreeBillItem) =>
  fetchStores({ bus_id, goods_id, card_id }, app._postP)

/** What has been bought, and how it is told on. */
export interface Promotion {
  is_goods?: Switch
  image?: ImageRecord[]
  goods_name?: string
  /** So many others have to buy through the buyer. */
  share_num?: Numeric
  /** Ends the sentence behind that number. */
  free?: string
  free_id?: Numeric
  goods_id?: Numeric
  goods_num?: Numeric
  goods_sku_id?: Numeric
  card_id?: Numeric
}

export const fetchPromotion = async (bought: Record<string, unknown>) =>
  withLists(
    expectRecord((await app._postP<Promotion | null>('free.Free/getToPromote', bought)).data),
    'image',
  )

export interface CampaignGoods {
  /** `activity_etime`: Unix seconds. */
  free?: { activity_etime?: Numeric }
  goods?: {
    goods_name?: string
    viewed?: Numeric
    image?: ImageRecord[]
    sku?: { goods_sales?: Numeric; goods_price?: Numeric; line_price?: Numeric }[]
  }
  dealer_money?: Numeric
}

export const fetchCampaignGoods = async (free_id: string, goods_id: string) => {
  const { data } = await app._postP<CampaignGoods | null>('free.Free/getGoodsDetail', { free_id, goods_id })
  return data?.free ? withLists(data, 'goods.sku', 'goods.image') : null
}
