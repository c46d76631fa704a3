import { app } from '@/common/app'
import { GOODS_LISTS, toGoodsCard, type GoodsRow } from '@/components/goods/goods'
import type { ImageRecord, Numeric, PageOf, ServerLink } from '@/common/records'
import { expectRecord, listOf, pageWithLists, withLists } from '@/common/values'

export interface Slide {
  image?: ImageRecord[]
  link?: ServerLink | string
}

/** A kind of shop. */
export interface ShopSort {
  sort_id: Numeric
  sort_name?: string
  image?: ImageRecord[]
}

export const fetchSlides = async () =>
  listOf(withLists((await app._postP<Slide[] | null>('Business/rotation')).data, 'image'))

export const fetchSorts = async () =>
  listOf(withLists((await app._postP<ShopSort[] | null>('sort.Sort/getBusinessSort')).data, 'image'))

export const fetchSortGoods = async (search: Record<string, unknown>) => {
  const { data } = await app._postP<PageOf<GoodsRow> | null>('sort.Sort/getBusinessGoods', search)
  const sheet = pageWithLists(expectRecord(data), ...GOODS_LISTS)
  return { ...sheet, data: sheet.data.map(toGoodsCard) }
}
