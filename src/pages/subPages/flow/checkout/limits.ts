import type { Sku } from '@/components/goods/goods'
import type { Numeric } from '@/common/records'
import { isMissing, isSame, toNumber } from '@/common/values'
import type { OrderGoods } from '../api'

/** How many pieces can be bought. */
export interface Purchase {
  count: number
  orderType: string
  skuId: string
  goods: OrderGoods
  isTiered: boolean
  dailyLimit?: Numeric
  /** What the buyer may still buy of limited goods. */
  maxBuy?: Numeric
  /** Prepaid cards lift what one person may buy. */
  hasCards?: boolean
  /** Tickets that are left of the chosen day. */
  leftOfDay?: Numeric
}

export const skusOf = ({ sku }: OrderGoods): Sku[] => {
  if (Array.isArray(sku)) return sku
  // None comes as "" or {} too.
  return sku && Object.keys(sku).length ? [sku] : []
}

const chosenSku = ({ goods, skuId }: Purchase) => {
  const skus = skusOf(goods)
  const isSingle = isSame(goods.spec_type, 10) || !Array.isArray(goods.sku)
  return isSingle ? skus[0] : skus.find((sku) => isSame(sku.spec_sku_id, skuId))
}

/** The highest count, and what people hear who type more. */
interface Limit {
  most: number
  refusal: string
}

const limit = (most: number, refusal = `最大购买数量为${most}`): Limit => ({ most, refusal })

/** The back end writes 0 where there is no limit. */
const unlessZero = (most: Numeric | undefined, tell?: (most: number) => string) =>
  toNumber(most) > 0 ? [limit(toNumber(most), tell?.(toNumber(most)))] : []

const tellOfSpec = (most: number) => `该规格最大购买数量为${most}`

export const limitsOfSku = (sku: Sku | undefined) => [
  ...(isSame(sku?.limit_buy, 20) ? unlessZero(sku?.limit_num, tellOfSpec) : []),
  limit(toNumber(sku?.stock_num)),
]

const limitsOf = (purchase: Purchase): Limit[] => {
  const { count, orderType, goods, leftOfDay } = purchase
  if (purchase.isTiered || !['1', '3'].includes(orderType)) return [limit(count)]
  const sku = chosenSku(purchase)
  const isLimited = isSame(goods.limit_buy, 10)
  const showsLimit = isSame(goods.spec_type, 10) && isLimited && !goods.hide_info?.includes('limitBuy')
  const isPersonal = !purchase.hasCards && (isLimited || isSame(sku?.limit_buy, 20))
  return [
    ...limitsOfSku(sku),
    ...(showsLimit ? unlessZero(goods.limit_num, tellOfSpec) : []),
    ...(isPersonal ? unlessZero(purchase.maxBuy, (most) => `每人限购${most}件`) : []),
    ...unlessZero(purchase.dailyLimit),
    ...(isMissing(leftOfDay) ? [] : [limit(toNumber(leftOfDay))]),
  ]
}

export const highest = (limits: Limit[]) => Math.min(...limits.map(({ most }) => most))

export const refusalAbove = (limits: Limit[], count: number) =>
  limits.find(({ most }) => count > most)?.refusal ?? ''

export const highestCount = (purchase: Purchase) => highest(limitsOf(purchase))

/** The count can't go up. */
export const isAtLimit = (purchase: Purchase) => purchase.count >= highestCount(purchase)

/** Why a typed count can't be taken. */
export const countRefusal = (count: number, purchase: Purchase) =>
  count >= 1 ? refusalAbove(limitsOf(purchase), count) : '数量不能小于1'
