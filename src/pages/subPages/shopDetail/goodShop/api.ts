import { app } from '@/common/app'
import type { GoodsRow } from '@/components/goods/goods'
import type { ImageRecord, Numeric, PageOf } from '@/common/records'
import { expectRecord, listOf } from '@/common/values'
import { fromMerchant, fromStore, type ShopEntry } from './entries'

/** What merchants say of themselves. */
export interface Introduction {
  logo?: ImageRecord
  /** How many recommend it. */
  viewed?: Numeric
  goods?: GoodsRow[]
  bgimg?: ImageRecord
  describe?: string
}

/** A merchant with its stores. */
export interface MerchantRow extends Introduction {
  id: Numeric
  name?: string
  width?: Numeric
  store?: { address?: string; width?: Numeric }[]
}

/** A store with its merchant. */
export interface NearbyRow {
  bus_id: Numeric
  name?: string
  address?: string
  /** Kilometres. */
  width?: Numeric
  business?: Introduction
}

const fetchEntries = async <Row>(route: string, query: object, toEntry: (row: Row) => ShopEntry) => {
  const sheet = expectRecord((await app._getP<PageOf<Row> | null>(route, { ...query })).data)
  return { ...sheet, data: listOf(sheet.data).map(toEntry) }
}

export const fetchRecommended = (query: object) =>
  fetchEntries('Business/businessList', { ...query, action: '1' }, fromMerchant)

export const fetchNearby = (query: object) =>
  fetchEntries('Business/storeList', { ...query, action: '2' }, fromStore)
