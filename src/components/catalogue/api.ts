import { app } from '@/common/app'
import type { Params } from '@/common/requests'
import { GOODS_LISTS, toGoodsCard, type GoodsRow, type Sku } from '@/components/goods/goods'
import type { ImageRecord, Numeric, PageOf, ServerLink, Switch } from '@/common/records'
import { expectRecord, listOf, pageWithLists, withLists } from '@/common/values'

export interface Category {
  category_id: Numeric
  name?: string
  child?: Category[]
  /** 2: opens its link instead of listing goods. */
  link_type?: Numeric
  link?: ServerLink
}

/** Goods of an ordering page. */
export interface OrderedGoods {
  goods_id: Numeric
  goods_name: string
  image?: ImageRecord[]
  goods_sales?: Numeric
  sku?: Sku[]
  is_member_price?: Switch
  /** 0 ordinary, 1 flash sale, 2 group buying, 3 lottery, others bargain. */
  sale_type?: Numeric
}

/** The ordering pages have sets of their own: `{ fast: 1 }` and `{ isCgp: '1' }`. */
export const fetchCategories = async (set: Record<string, Numeric> = {}) => {
  const { data } = await app._getP<Category[] | null>('Category/getCateList', set)
  return listOf(withLists(data, 'child', 'child.child'))
}

export interface Circle {
  circle_id: Numeric
  circle_name: string
}

export const fetchCircles = async () =>
  listOf((await app._postP<Circle[] | null>('circle.Businesscircle/getBusinessCircle')).data)

/** One page of the goods, or of the shops with `type` "business", that a category, a word or a place brings. */
export const fetchGoodsPage = async <Row = GoodsRow>(query: Params, ask = app._getP) => {
  const { data } = await ask<{ list?: PageOf<GoodsRow> } | null>('goods/lists', query)
  return pageWithLists(expectRecord(data?.list), ...GOODS_LISTS) as PageOf<unknown> as PageOf<Row>
}

/** The same, with goods ready for their cards. */
export const fetchGoodsCards = async (query: Record<string, unknown>) => {
  const sheet = await fetchGoodsPage(query)
  return { ...sheet, data: sheet.data.map(toGoodsCard) }
}
