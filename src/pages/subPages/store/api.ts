import { app } from '@/common/app'
import type { Numeric } from '@/common/records'
import type { BusinessStore } from '@/common/stores'

export interface ListedStore extends BusinessStore {
  /** Kilometres from the position that was sent. */
  distance?: Numeric
}

/** Rows of one page. */
export const PAGE = 10

export const fetchStores = async (search: Record<string, unknown>) =>
  (await app._getP<ListedStore[] | null>('Business/lists', { ...search, limit: PAGE })).data ?? []

/** 2: a store's row leads to the shop page. */
export const fetchStoreStyle = async () => {
  const { data } = await app._postP<{ businessStore?: { good_store_style?: Numeric } }>('setting/index')
  return data?.businessStore?.good_store_style
}
