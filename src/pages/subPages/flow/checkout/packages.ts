import type { Sku } from '@/components/goods/goods'
import { toCents, type Cents } from '@/common/money'
import type { Numeric } from '@/common/records'
import { isSame, toNumber } from '@/common/values'
import { highest, limitsOfSku, refusalAbove } from './limits'

/** One package of a goods item, with its count and its appointment. */
export interface PackageItem extends Sku {
  goods_id: Numeric
  goods_num: number
  time: string
  remarkSub: string
  storeId: Numeric
  storeBus: string
}

const countAtOpening = (sku: Sku, chosenId: string) => (isSame(sku.spec_sku_id, chosenId) ? 1 : 0)

export const createPackages = (skus: Sku[], goodsId: Numeric, chosenId: string): PackageItem[] =>
  skus.map((sku) => ({
    goods_id: goodsId,
    ...sku,
    goods_num: countAtOpening(sku, chosenId),
    time: '',
    remarkSub: '',
    storeId: '',
    storeBus: '',
  }))

/** The preview's own amounts hold. */
export const areAsOpened = (items: PackageItem[], chosenId: string) =>
  items.every((item) => item.goods_num === countAtOpening(item, chosenId))

const sum = (items: PackageItem[], price: 'goods_price' | 'member_coupon_price'): Cents =>
  items.reduce((total, item) => total + toCents(item[price]) * item.goods_num, 0)

export const memberSaving = (items: PackageItem[]) => sum(items, 'member_coupon_price')

export interface PackagePrice {
  items: PackageItem[]
  /** Subtotal of the preview. */
  goods: Numeric
  /** What the packages cost beyond it. */
  beyond: Cents
}

/** A new preview prices the packages as they were opened; what the buyer has chosen since then stays. */
export const keepChoices = (
  { items, goods, beyond }: PackagePrice,
  before: PackageItem[],
  combines: boolean,
): PackagePrice => {
  const kept = items.map((item) => {
    const old = before.find(({ spec_sku_id: id }) => isSame(id, item.spec_sku_id))
    if (!old) return item
    const { time, remarkSub, storeId, storeBus } = old
    const count = Math.min(old.goods_num, highest(limitsOfSku(item)))
    return { ...item, time, remarkSub, storeId, storeBus, goods_num: count }
  })
  if (!combines) return { items: kept, goods: 0, beyond: sum(kept, 'goods_price') }
  return { items: kept, goods, beyond: beyond + sum(kept, 'goods_price') - sum(items, 'goods_price') }
}

export type PackageChange = 'up' | 'down' | { to: number }

/** No more of it can be bought. */
export const isPackageFull = (item: PackageItem) => item.goods_num >= highest(limitsOfSku(item))

const countAfter = (item: PackageItem, change: PackageChange) => {
  const { goods_num: count } = item
  if (change === 'up') return isPackageFull(item) ? count : count + 1
  return change === 'down' ? Math.max(0, count - 1) : (change as { to: number }).to
}

export const typedCountRefusal = (item: PackageItem, count: number) => {
  if (!(count >= 0)) return '数量不能小于0'
  if (count > toNumber(item.stock_num)) return `不能超过最大数量${item.stock_num}`
  return refusalAbove(limitsOfSku(item), count)
}

/** Packages are combined, or the changed one takes the place of the others. */
export const changePackage = (
  { items, goods, beyond }: PackagePrice,
  place: number,
  change: PackageChange,
  combines: boolean,
): PackagePrice => {
  const item = items[place]
  const count = countAfter(item, change)
  if (count === item.goods_num && typeof change === 'string') return { items, goods, beyond }
  const changed = items.map((one, index) => {
    if (index === place) return { ...one, goods_num: count }
    return combines ? one : { ...one, goods_num: 0 }
  })
  if (!combines) return { items: changed, goods: 0, beyond: sum(changed, 'goods_price') }
  const step = toCents(item.goods_price) * (count - item.goods_num)
  const isTyped = typeof change !== 'string'
  return {
    items: changed,
    goods,
    beyond: isTyped ? sum(changed, 'goods_price') - toCents(goods) : beyond + step,
  }
}
