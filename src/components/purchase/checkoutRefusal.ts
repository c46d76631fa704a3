import type { Numeric } from '@/common/records'
import { isSame, listOf } from '@/common/values'
import type { GoodsDetail, GroupActivity, Sku } from '@/components/goods/goods'
import { groupStockOf, isSoldOut } from '@/components/goods/skuChoice'
import { isGroupLimitReached } from '@/components/goods/variantChoice'
import type { PurchaseType } from '@/components/order/types'

/** What stands against a purchase before its checkout opens, in whatever way it is bought. */

export const isPackage = (goods: GoodsDetail) => isSame(goods.is_meal, 1) && goods.sku.length > 0

/** A package without stock gives way to the next one that has some. */
export const packageWithStock = (skus: Sku[], id: string, type?: PurchaseType) => {
  const place = skus.findIndex((sku) => isSame(sku.spec_sku_id, id))
  if (place < 0) return id
  const stockOf = (sku: Sku) => (type === 'group' ? groupStockOf(sku) : sku.stock_num)
  return skus.slice(place).find((sku) => !isSoldOut(stockOf(sku)))?.spec_sku_id ?? id
}

export interface Limits {
  limit_buy?: Numeric
  surplus_quantity?: Numeric
}

/** In a group its own limits hold in place of those of the goods, and none for what was bargained for. */
export const limitsOf = (
  goods: GoodsDetail,
  type?: PurchaseType,
  group?: Partial<GroupActivity> | null,
): Limits => {
  if (type === 'bargain') return {}
  if (type !== 'group') return goods
  if (!group) return {}
  const left = isGroupLimitReached(group) ? 0 : group.limit_num
  return { limit_buy: isSame(group.is_limit, 1) ? 10 : 20, surplus_quantity: left }
}

interface Term {
  effect?: unknown
  validity?: unknown
  validity_starttime?: unknown[]
}

/** It can be used until a day that is over. */
export const isPastItsDays = ({ effect, validity, validity_starttime: days }: Term, now: number) =>
  isSame(effect, 10) && isSame(validity, 30) && now > Number(listOf(days)[1])

/** Why the checkout can't open. A number that the record lacks (`NaN`) refuses nothing: the back end checks the order. */
export const checkoutRefusal = (goods: GoodsDetail, limits: Limits, now: number) => {
  if (isSame(limits.limit_buy, 10) && Number(limits.surplus_quantity) <= 0) return '购买数量已达上限'
  return isPastItsDays(goods, now) ? '当前商品已过期' : ''
}
