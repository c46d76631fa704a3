import { app } from '@/common/app'
import { untilTotal } from '@/common/pagedList'
import type { ImageRecord, Numeric, PageOf } from '@/common/records'
import { UNASKED } from '@/common/requests'
import type { SpotVideo } from '@/components/attraction/api'
import { expectRecord, listOf, pageWithLists, withLists } from '@/common/values'
import { fetchGoodsPage } from '@/components/catalogue/api'
import type { BusinessGoods } from '@/components/merchant/api'

/** Rows of one page. */
export const PAGE = 10

/** A merchant's own sorting of its goods. */
export interface GoodsShelf {
  id: Numeric
  name: string
}

export const fetchShelves = async (bus_id: Numeric) => {
  const { data } = await app._getP<GoodsShelf[] | null>('storeCat/getCategory', { bus_id })
  return listOf(data)
}

export const fetchShelfGoods = async (query: Record<string, unknown>) => {
  const { data } = await app._postP<PageOf<BusinessGoods> | null>('Business/getBusinessGoodsLists', query)
  return pageWithLists(expectRecord(data))
}

/** A store of the operator's own chain. */
export interface ChainStore {
  id: Numeric
  name?: string
  address?: string
  /** As it is to be read. */
  distance?: Numeric
  lat?: Numeric
  lng?: Numeric
  image?: ImageRecord[]
  store_image?: { file?: ImageRecord[] }[]
}

export const fetchChainStores = async (query: Record<string, unknown>) => {
  const search = { ...query, list_rows: PAGE, type: 4, is_join_in_qmrs: 1 }
  const { data } = await app._postP<PageOf<ChainStore> | null>('businessstore/index/list', search)
  return pageWithLists(expectRecord(data), 'image', 'store_image', 'store_image.file')
}

export interface ChainStoreDetail {
  name?: string
  /** HTML. */
  store_introduce?: string
  platform_name?: string
  video?: SpotVideo[]
}

export const fetchChainStore = async (store_id: Numeric) => {
  const { data } = await app._postP<ChainStoreDetail | null>('businessstore/index/detail', { store_id })
  return withLists(expectRecord(data), 'video', 'video.file')
}

/** What is sold for a scenic spot. */
export const fetchSpotGoods = async (attraction_id: Numeric, page: number) =>
  untilTotal(await fetchGoodsPage({ list_rows: PAGE, page, attraction_id }, app._postP), PAGE)

/** Counts a view of a film. */
export const addVisit = (file_id: Numeric) => app._postP('businessstore.index/visitAdd', { file_id }, UNASKED)
