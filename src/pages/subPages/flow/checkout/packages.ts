import { toCents, type Cents } from '@/common/money'
import { isSame, toNumber } from '@/common/values'
import type { Sku } from '@/components/goods/goods'
import { highest, limitsOfSku, refusalAbove, skusOf } from './limits'
import { goodsOf, hasPackages, isBooked } from './purchased'
import type { Checkout, PackageChoice } from './records'

/** One package of a goods item, with its count and its appointment. */
export type PackageItem = Sku & PackageChoice

const variantsOf = (checkout: Checkout): Sku[] => {
  const isGroup = checkout.purchase.orderType === 'group'
  return skusOf(goodsOf(checkout)).map((sku) =>
    isGroup ? { ...sku, goods_price: sku.groups_price || sku.goods_price } : sku,
  )
}

const countAtStart = ({ purchase }: Checkout, { spec_sku_id: id }: Pick<Sku, 'spec_sku_id'>) =>
  !purchase.isCart && isSame(id, purchase.skuId) ? 1 : 0

/** Of every variant that is sold now; what was chosen before stays, as far as there is enough of it. */
export const packageChoices = (checkout: Checkout): PackageChoice[] => {
  if (!hasPackages(checkout.purchase)) return []
  return variantsOf(checkout).map((sku) => {
    const { spec_sku_id } = sku
    const before = checkout.choice.packages.find(({ spec_sku_id: id }) => isSame(id, spec_sku_id))
    if (before) return { ...before, goods_num: Math.min(before.goods_num, highest(limitsOfSku(sku))) }
    const appointment = { time: '', remarkSub: '', storeId: '', storeBus: '' }
    return { spec_sku_id, goods_num: countAtStart(checkout, sku), ...appointment }
  })
}

export const packagesOf = (checkout: Checkout): PackageItem[] =>
  variantsOf(checkout).flatMap((sku) => {
    const choice = checkout.choice.packages.find(({ spec_sku_id: id }) => isSame(id, sku.spec_sku_id))
    return choice ? [{ ...sku, ...choice }] : []
  })

/** Those that are bought; a booking has one for all its pieces. */
export const boughtPackages = (checkout: Checkout): PackageItem[] => {
  const { purchase, choice } = checkout
  if (!isBooked(purchase)) return packagesOf(checkout).filter(({ goods_num: count }) => count > 0)
  const chosen = packagesOf(checkout).filter(({ spec_sku_id: id }) => isSame(id, choice.skuId))
  return chosen.map((item) => ({ ...item, goods_num: choice.count }))
}

/** The preview has the price of one piece of the package that the page was opened for. True if just that is bought. */
export const isPricedAsChosen = (checkout: Checkout) =>
  isBooked(checkout.purchase) ||
  checkout.choice.packages.every((one) => one.goods_num === countAtStart(checkout, one))

const sum = (items: PackageItem[], price: 'goods_price' | 'member_coupon_price'): Cents =>
  items.reduce((total, item) => total + toCents(item[price]) * item.goods_num, 0)

export const packageSaving = (checkout: Checkout) => sum(boughtPackages(checkout), 'member_coupon_price')

/** What is bought costs this before anything is added or taken off. */
export const goodsPrice = (checkout: Checkout): Cents =>
  isPricedAsChosen(checkout)
    ? toCents(checkout.answers.preview.order_total_price)
    : sum(boughtPackages(checkout), 'goods_price')

/** No more of it can be bought. */
export const isPackageFull = (item: PackageItem) => item.goods_num >= highest(limitsOfSku(item))

export const typedCountRefusal = (item: PackageItem, count: number) => {
  if (!(count >= 0)) return '数量不能小于0'
  if (count > toNumber(item.stock_num)) return `不能超过最大数量${item.stock_num}`
  return refusalAbove(limitsOfSku(item), count)
}

/** Packages are combined, or the changed one takes the place of the others. */
export const withCount = (checkout: Checkout, place: number, count: number): PackageChoice[] => {
  const { purchase, choice } = checkout
  const isCombined = !purchase.isCart && purchase.packages === 'several'
  return choice.packages.map((one, index) => {
    if (index === place) return { ...one, goods_num: count }
    return isCombined ? one : { ...one, goods_num: 0 }
  })
}
