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
  /** Missing where the day sets no limit. */
  dailyLimit?: Numeric
  /** What the buyer may still buy of limited goods; missing for no limit. */
  maxBuy?: Numeric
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

export const stockOf = (purchase: Purchase) => toNumber(chosenSku(purchase)?.stock_num)

/** What the person may still buy, at most. */
const personalLimit = ({ maxBuy }: Purchase) => (isMissing(maxBuy) ? Infinity : toNumber(maxBuy))

/** The count can't go up. */
export const isAtLimit = (purchase: Purchase) => {
  const { count, orderType, dailyLimit, goods } = purchase
  return (
    purchase.isTiered ||
    (toNumber(dailyLimit) > 0 && count >= toNumber(dailyLimit)) ||
    !['1', '3'].includes(orderType) ||
    count >= stockOf(purchase) ||
    (isSame(goods.limit_buy, 10) && count >= personalLimit(purchase))
  )
}

const limitOfSpec = (purchase: Purchase) => {
  const { goods } = purchase
  const sku = chosenSku(purchase)
  if (isSame(goods.spec_type, 20)) return isSame(sku?.limit_buy, 20) ? toNumber(sku?.limit_num) : Infinity
  const isShown = !goods.hide_info?.includes('limitBuy')
  return isSame(goods.limit_buy, 10) && isShown ? toNumber(goods.limit_num) : Infinity
}

/** Why a typed count can't be taken. */
export const countRefusal = (count: number, purchase: Purchase, hasActivityCards: boolean) => {
  if (!(count >= 1)) return '数量不能小于1'
  const specLimit = limitOfSpec(purchase)
  if (count > specLimit) return `该规格最大购买数量为${specLimit}`
  const personal = personalLimit(purchase)
  if (count > personal && !hasActivityCards) return `每人限购${personal}件`
  const stock = stockOf(purchase)
  return count > stock ? `最大购买数量为${stock}` : ''
}
