import { app } from '@/common/app'
import type { ImageRecord, Numeric, PageOf, State, Switch } from '@/common/records'
import { expectRecord, pageWithLists } from '@/common/values'
import type { OrderedGoods } from '@/components/catalogue/api'

/** A merchant that "goods/lists" has found by a word. */
export interface FoundShop {
  id: Numeric
  name: string
  logo?: ImageRecord
  address?: string
  viewed?: Numeric
}

/** Goods of the ordering page. */
export interface QuickGoods extends OrderedGoods {
  /** 1: sold out. */
  has_sale?: Switch
  transport_type?: Numeric
  spec_type?: State<10 | 20>
  is_shopping_cart?: Switch
}

export const fetchQuickGoods = async (query: { page: number; category_id: Numeric; search: string }) => {
  const { data } = await app._getP<PageOf<QuickGoods> | null>('goods/fastGoodsLists', query)
  return pageWithLists(expectRecord(data), 'image', 'sku')
}
