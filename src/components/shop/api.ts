import { app } from '@/common/app'
import type { ImageRecord, Numeric, PageOf, Switch } from '@/common/records'
import type { Params } from '@/common/requests'
import { expectRecord, listOf, pageWithLists, within, withLists } from '@/common/values'
import { GOODS_LISTS, type GoodsRow, type Sku } from '@/components/goods/goods'
import type { CommunityRecord } from '@/components/template/Commity.vue'
import type { BusinessStore } from './stores'

/** A store among others: "more stores", the ranking. */
export interface RankedStore {
  /** The store. */
  id: Numeric
  /** Its merchant. */
  bus_id: Numeric
  quaimg?: ImageRecord[]
  store_label?: string
  business_name?: string
  name?: string
  store_score?: Numeric
  per_capita?: Numeric
  /** Kilometres. */
  width?: Numeric
  sort_name?: string
  circle_name?: string
  /** 1: open today. */
  week?: Numeric
  store_introduce?: string
  describe?: string
  /** An offer. */
  dis_info?: string
}

/** One page of the city's stores: near a point, in a circle, of a trade or by taste. */
export const fetchRankedStores = async (search: Record<string, unknown>) =>
  pageWithLists((await app._postP<PageOf<RankedStore> | null>('Business/storeInfo', search)).data, 'quaimg')

/** Shops near a place, of a merchant, or that take some goods. */
export const fetchStores = async (search: Params, ask = app._getP) =>
  listOf(withLists((await ask<BusinessStore[] | null>('Business/lists', search)).data, 'time'))

/** Unix seconds. */
export interface OfferTimes {
  start_time?: Numeric
  end_time?: Numeric
}

/** Something that a store sells in an activity. */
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

/** One store with all that its own page shows. */
export interface StoreRecord extends Partial<BusinessStore> {
  business_name?: string
  describe?: string
  store_label?: string
  store_label_arr?: string[]
  /** 1: in business. */
  week?: Numeric
  /** 1: open at this very moment. */
  week_time?: Numeric
  store_score?: Numeric
  per_capita?: Numeric
  /** Follows the address. */
  detailed_address?: string
  /** Kilometres from the phone. */
  width?: Numeric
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
  is_like?: Switch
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
  'store_label_arr',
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
