import { app } from '@/common/app'
import type { ImageRecord, Numeric, PageOf, ServerLink } from '@/common/records'
import { listOf, withLists } from '@/common/values'

export interface MallBanner {
  link?: ServerLink | string
  image?: ImageRecord[]
}

export const fetchMallBanner = async () => {
  const query = { list_rows: 4, page: 1 }
  const { data } = await app._postP<PageOf<MallBanner> | null>('goods/goodShopList', query)
  return listOf(withLists(data?.data, 'image'))
}

/** A picture that leads into a part of the mall. */
export interface MallChannel {
  /** Where it stands: 1 upper left, 2 lower left, 3 right. */
  type: Numeric
  image?: string
  url?: ServerLink | string
}

export const fetchMallChannels = async () => {
  const { data } = await app._getP<{ list?: MallChannel[] } | null>('goods/goodShopHot')
  return listOf(data?.list)
}
