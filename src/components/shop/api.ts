import type { ImageRecord, Numeric } from '@/common/records'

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
