import { Refusal, type Call, type Routes } from '../backend.ts'
import type { Listing } from '../records/goods.ts'

const PAGE = 20

export const pageOf = <Row>(rows: Row[], { page = '1', listRow = String(PAGE) }: Record<string, string>) => {
  const [current, size] = [Number(page) || 1, Number(listRow) || PAGE]
  return {
    data: rows.slice((current - 1) * size, current * size),
    current_page: current,
    last_page: Math.max(1, Math.ceil(rows.length / size)),
    per_page: size,
    total: rows.length,
  }
}

export const findListing = ({ shop }: Pick<Call, 'shop'>, goodsId: unknown) => {
  const listing = shop.goods.find(({ goods }) => String(goods.goods_id) === String(goodsId))
  if (!listing) throw new Refusal('商品不存在或已下架')
  return listing
}

const isOnSale = ({ goods }: Listing) => goods.goods_status === 10

const CATEGORIES = [
  ['1', '美食'],
  ['2', '酒店'],
  ['3', '游玩'],
  ['4', '丽人'],
  ['5', '鲜花'],
  ['6', '运动手作'],
  ['7', '茶与山货'],
  ['8', '到家服务'],
]

/** Goods, their lists and categories. */
export const goods: Routes = {
  'Category/getCateList': () =>
    CATEGORIES.map(([category_id, name]) => ({ category_id, name, link_type: 1, link: null })),
  'goods/lists': ({ shop, params }) => {
    const category = params.category_id ?? ''
    const rows = shop.goods
      .filter(isOnSale)
      .map((listing) => listing.goods)
      .filter(({ goods_category: own }) =>
        own?.some(({ category_id: id }) => String(id).startsWith(category)),
      )
    return { list: pageOf(rows, params) }
  },
  'goods/recommendGoods': ({ shop, params }) =>
    shop.goods
      .filter(isOnSale)
      .map((listing) => listing.goods)
      .filter(({ goods_id: id }) => String(id) !== params.goods_id)
      .slice(0, 10),
}
