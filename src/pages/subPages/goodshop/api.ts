import { app } from '@/common/app'
import { toGoodsCard, type GoodsRow } from '@/components/goods/goods'
import type { AppSetting, ImageRecord, Numeric, PageOf, ServerLink } from '@/common/records'
import { expectRecord } from '@/common/values'

export interface RankingSetting extends AppSetting {
  businessStore?: {
    /** 1 the directory of shops, 2 ranked stores, 3 goods by the kind of shop. */
    good_store_style?: Numeric
    /** Which names stand over a store: "title" its merchant's, "name" its own. */
    good_store_name_style?: string | string[]
  }
}

export const fetchSetting = async () =>
  expectRecord((await app._postP<RankingSetting | null>('setting/index')).data)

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

const fetchList = async <Row>(route: string) => {
  const { data } = await app._postP<Row[] | null>(route)
  return Array.isArray(data) ? data : []
}

export const fetchSlides = () => fetchList<Slide>('Business/rotation')
export const fetchSorts = () => fetchList<ShopSort>('sort.Sort/getBusinessSort')

export const fetchSortGoods = async (search: Record<string, unknown>) => {
  const { data } = await app._postP<PageOf<GoodsRow> | null>('sort.Sort/getBusinessGoods', search)
  const sheet = expectRecord(data)
  return { ...sheet, data: Array.isArray(sheet.data) ? sheet.data.map(toGoodsCard) : [] }
}
