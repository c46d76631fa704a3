import { toCents, type Cents } from '@/common/money'
import { isMissing, isOn, toNumber } from '@/common/values'
import type { Sku } from '@/components/goods/goods'
import { groupStockOf } from '@/components/goods/skuChoice'
import { hasLostVariant, highest, limitsOfSku, refusalAbove, skusOf } from './limits'
import { goodsOf, hasPackages, isBooked } from './purchased'
import type { Checkout, PackageChoice } from './records'

/** One package of a goods item, with its count and its appointment. */
export type PackageItem = Sku & PackageChoice

/** The only variant may have no id, or 0, which an address leaves out. */
const nameOf = (id: unknown) => (isOn(id) ? String(id) : '')

/** For a search among packages: they may come in another order, or one less. */
export const isPackage =
  (id: unknown) =>
  ({ spec_sku_id: own }: Pick<Sku, 'spec_sku_id'>) =>
    nameOf(own) === nameOf(id)

const variantsOf = (checkout: Checkout): Sku[] => {
  const isGroup = checkout.purchase.orderType === 'group'
  return skusOf(goodsOf(checkout)).map((sku) => ({
    ...sku,
    spec_sku_id: sku.spec_sku_id ?? '',
    ...(isGroup && { goods_price: sku.groups_price || sku.goods_price, stock_num: groupStockOf(sku) }),
  }))
}

/** The page is opened for one package; where there is a single one, the address needn't name it. */
const countAtStart = (checkout: Checkout, one: Pick<Sku, 'spec_sku_id'>) => {
  const { purchase } = checkout
  const opened = purchase.isCart ? '' : purchase.skuId
  return isPackage(opened)(one) || (!isOn(opened) && variantsOf(checkout).length === 1) ? 1 : 0
}

const choiceOf = (spec_sku_id: string, goods_num: number): PackageChoice => ({
  spec_sku_id,
  goods_num,
  time: '',
  remarkSub: '',
  storeId: '',
  storeBus: '',
})

/** Chosen, here or on the page before, and not sold any more. */
const lostPackages = (checkout: Checkout) => {
  const { purchase, choice } = checkout
  const opened = purchase.isCart || !isOn(purchase.skuId) ? [] : [choiceOf(String(purchase.skuId), 1)]
  const chosen = choice.packages.length ? choice.packages : opened
  const sold = variantsOf(checkout)
  return chosen.filter((one) => one.goods_num > 0 && !sold.some(isPackage(one.spec_sku_id)))
}

const wantedOf = (checkout: Checkout, sku: Sku) =>
  checkout.choice.packages.find(isPackage(sku.spec_sku_id)) ??
  choiceOf(sku.spec_sku_id, countAtStart(checkout, sku))

const asFarAsStocked = (count: number, sku: Sku) => Math.max(0, Math.min(count, highest(limitsOfSku(sku))))

/** Of every variant that is sold now; what was chosen before stays, as far as there is enough of it. */
export const packageChoices = (checkout: Checkout): PackageChoice[] => {
  if (!hasPackages(checkout.purchase)) return []
  const choices = variantsOf(checkout).map((sku) => {
    const wanted = wantedOf(checkout, sku)
    return { ...wanted, goods_num: asFarAsStocked(wanted.goods_num, sku) }
  })
  return [...choices, ...lostPackages(checkout)]
}

/** There isn't enough any more of what was chosen. For a booking the day's places count. */
export const hasFewerPackages = (checkout: Checkout) =>
  hasPackages(checkout.purchase) &&
  !isBooked(checkout.purchase) &&
  variantsOf(checkout).some((sku) => {
    const { goods_num: count } = wantedOf(checkout, sku)
    return asFarAsStocked(count, sku) < count
  })

/** People hear of it until they choose anew. */
export const hasLostChoice = (checkout: Checkout) => {
  const { purchase } = checkout
  const isCombined = hasPackages(purchase) && !isBooked(purchase)
  return isCombined ? lostPackages(checkout).length > 0 : hasLostVariant(checkout)
}

export const packagesOf = (checkout: Checkout): PackageItem[] =>
  variantsOf(checkout).flatMap((sku) => {
    const choice = checkout.choice.packages.find(isPackage(sku.spec_sku_id))
    return choice ? [{ ...sku, ...choice }] : []
  })

/** Those that are bought; a booking has one for all its pieces. */
export const boughtPackages = (checkout: Checkout): PackageItem[] => {
  const { purchase, choice } = checkout
  if (!isBooked(purchase)) return packagesOf(checkout).filter(({ goods_num: count }) => count > 0)
  const chosen = packagesOf(checkout).filter(isPackage(choice.skuId))
  return chosen.map((item) => ({ ...item, goods_num: choice.count }))
}

/** The preview has the price of one piece of the package that the page was opened for. True if just that is bought. */
export const isPricedAsChosen = (checkout: Checkout) => {
  const { purchase } = checkout
  if (isBooked(purchase) || !hasPackages(purchase)) return true
  const packages = packagesOf(checkout)
  const isAsOpened = packages.every((one) => one.goods_num === countAtStart(checkout, one))
  return isAsOpened && packages.some(({ goods_num: count }) => count)
}

/** The back end hasn't told what it costs: that doesn't mean nothing. */
export const lacksPrice = (checkout: Checkout) =>
  isPricedAsChosen(checkout)
    ? isMissing(checkout.answers.preview.order_total_price)
    : boughtPackages(checkout).some(({ goods_price: price }) => isMissing(price))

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
  if (!isMissing(item.stock_num) && count > toNumber(item.stock_num))
    return `不能超过最大数量${item.stock_num}`
  return refusalAbove(limitsOfSku(item), count)
}

/** Packages are combined, or the changed one takes the place of the others. */
export const withCount = (checkout: Checkout, id: string, count: number): PackageChoice[] => {
  const { purchase, choice } = checkout
  const isCombined = !purchase.isCart && purchase.packages === 'several'
  const lost = lostPackages(checkout)
  const packages = choice.packages.filter((one) => !lost.includes(one))
  return packages.map((one) => {
    if (isPackage(id)(one)) return { ...one, goods_num: count }
    return isCombined ? one : { ...one, goods_num: 0 }
  })
}
