import { app } from '@/common/app'
import type { ImageRecord, Numeric, PageOf } from '@/common/records'
import { pageWithLists } from '@/common/values'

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
