import { app } from '@/common/app'
import { GOODS_LISTS, type GoodsRow, type Sku, type SpecGroup } from '@/components/goods/goods'
import type { ImageRecord, Numeric, PageOf } from '@/common/records'
import { expectRecord, listOf, pageWithLists, within, withLists } from '@/common/values'
import { asVisitor, type StoreCart } from '@/components/cart/api'
import type { RankedStore } from '@/components/shop/api'
import type { CommunityRecord } from '@/components/template/Commity.vue'
import type { StoreHours } from './hours'
import type { OfferTimes } from './offers'

export interface StoreOffer {
  goods_id: Numeric
  goods_name?: string
  image?: ImageRecord[]
  /** 0 ordinary, 1 flash sale, 2 group buying, 3 lottery, others bargain. */
  sale_type?: Numeric
  activity_time?: OfferTimes
  activity_price?: Numeric
  sku?: Sku[]
}

export interface StoreReview {
  avatarUrl?: string
  nickName?: string
  create_time?: string
  score?: Numeric
  content?: string
  comment_image?: ImageRecord[]
}

export interface LikedRow {
  goods?: GoodsRow
}

export interface StoreRecord {
  /** The merchant's name, then the store's. */
  business_name?: string
  name?: string
  store_label?: string
  /** 1: in business. */
  week?: Numeric
  /** 1: open at this very moment. */
  week_time?: Numeric
  time?: StoreHours[]
  store_score?: Numeric
  per_capita?: Numeric
  address?: string
  lat?: Numeric
  lng?: Numeric
  /** Kilometres from the phone. */
  width?: Numeric
  mobile?: string
  quaimg?: { file?: ImageRecord[] }[]
  video?: ImageRecord
  /** The video's cover. */
  image?: ImageRecord
  bus_qual?: { is_bus_qual?: Numeric; quaimg?: { image?: ImageRecord }[] }
  community?: CommunityRecord | unknown[]
  is_payOnline_open?: Numeric
  pay_online_business_id?: Numeric
  /** HTML. */
  content?: string
  activGoods?: StoreOffer[]
  comment_data?: StoreReview[]
  total_comment?: Numeric
  member_Info?: { is_open?: Numeric; card_title?: string }
  is_like?: Numeric
  like?: LikedRow[]
  bus_store?: RankedStore[]
  /** 2: delivers in the city. */
  type?: Numeric
  /** The least that it delivers for. */
  start_price?: Numeric
  store_share_title?: string
  store_share_image?: ImageRecord[]
}

const STORE_LISTS = [
  'time',
  'quaimg',
  'quaimg.file',
  'bus_qual.quaimg',
  'activGoods',
  'activGoods.image',
  'activGoods.sku',
  'comment_data',
  'comment_data.comment_image',
  'like',
  ...within('like.goods', GOODS_LISTS),
  'bus_store',
  'bus_store.quaimg',
  'store_share_image',
] as const

export const fetchStore = async (question: Record<string, unknown>) =>
  withLists(
    expectRecord((await app._postP<StoreRecord | null>('Business/storeDetail', question)).data),
    ...STORE_LISTS,
  )

export const fetchStoreGoods = async (question: { bus_id: string; store_id: string; page: number }) => {
  const { data } = await app._postP<PageOf<GoodsRow> | null>('Business/activityGoods', question)
  return pageWithLists(data, ...GOODS_LISTS)
}

/** Something that a courier brings. */
export interface DeliveryRow extends GoodsRow {
  /** 1: can be ordered here. */
  run_errands?: Numeric
}

export const DELIVERY_PAGE = 10

export const fetchDeliveryGoods = async (question: {
  bus_id: string
  store_id: string
  category_id: Numeric
  page: number
}) => {
  const search = { ...question, list_row: DELIVERY_PAGE }
  const { data } = await app._getP<PageOf<DeliveryRow> | null>('Business/activityGoods', search)
  return listOf(withLists(data?.data, ...GOODS_LISTS))
}

export interface StoreCategory {
  category_id: Numeric
  name?: string
}

export const fetchStoreCategories = async (store_id: string) =>
  listOf((await app._getP<StoreCategory[] | null>('Business/getBusinessCate', { store_id })).data)

export const fetchLikedGoods = async (circle_id: unknown) => {
  const { data } = await app._postP<LikedRow[] | null>('Business/likeCircle', { circle_id })
  return listOf(withLists(data, ...within('goods', GOODS_LISTS)))
}

export interface StoreCartRow {
  goods_id: Numeric
  /** The ids of its choices, joined by "_". */
  goods_sku_id?: Numeric
  goods_name?: string
  image?: ImageRecord[]
  goods_price?: Numeric
  goods_sku?: { line_price?: Numeric; goods_attr?: string }
  goods_sales?: Numeric
  total_num: Numeric
}

export interface CartTotals {
  total_num?: Numeric
  goods_price?: Numeric
  line_price?: Numeric
}

/** The rows of a store's cart and what they come to: both of the same moment, or none. */
export const fetchStoreCart = async (cart: StoreCart) => {
  const question = { ...cart, ...asVisitor() }
  const [rows, totals] = await Promise.all([
    app._getP<StoreCartRow[] | null>('cart/cartAll', { ...question, type: 50 }),
    app._getP<CartTotals | null>('cart/getCartAllData', question),
  ])
  return { rows: listOf(withLists(rows.data, 'image')), totals: totals.data ?? {} }
}

export const clearStoreCart = (cart: StoreCart) => app._postP('cart/clear', { ...cart })

export interface SpecSku extends Sku {
  goods_id: Numeric
}

export interface GoodsSpecs {
  goods_id: Numeric
  skuData?: SpecGroup[]
  sku?: SpecSku[]
}

export const fetchGoodsSpecs = async (goods_id: Numeric) => {
  const { data } = await app._getP<GoodsSpecs | null>('Goods/goodsSku', { goods_id })
  return withLists(expectRecord(data), 'skuData', 'skuData.spec_item_list', 'sku')
}
