import type { Numeric } from '@/common/records'
import { isOn, isSame, toNumber } from '@/common/values'
import type { HeldRow, QuickGoods } from './api'

const SALES: Record<string, string> = { 1: '秒杀中', 2: '拼团中', 3: '抽奖中' }

/** "stepper", or the word that stands in its place; empty for goods that are bought on their own page only. */
export type Ordering = string

/** Whether a goods item goes into the cart from the list, and what it says when it doesn't. */
export const orderingOf = (goods: QuickGoods, isCartOpen: boolean): Ordering => {
  if (isSame(goods.has_sale, 1)) return '已售罄'
  const sale = toNumber(goods.sale_type)
  const isPlain = !sale && !isSame(goods.transport_type, 60) && isSame(goods.spec_type, 10)
  if (isCartOpen && isPlain && isOn(goods.is_shopping_cart)) return 'stepper'
  return sale ? (SALES[sale] ?? '砍价中') : ''
}

/** Pieces of goods that belong to this category. */
export const countInCategory = (cart: HeldRow[], id: Numeric) =>
  cart
    .filter(({ category = [] }) => category.some((one) => isSame(one.category_id, id)))
    .reduce((sum, { total_num: count }) => sum + toNumber(count), 0)

export const countOfGoods = (cart: HeldRow[], id: Numeric) =>
  toNumber(cart.find((row) => isSame(row.goods_id, id))?.total_num)
