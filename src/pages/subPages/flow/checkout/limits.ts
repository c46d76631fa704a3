import type { Numeric } from '@/common/records'
import { isMissing, isOn, isSame, toNumber } from '@/common/values'
import type { Sku } from '@/components/goods/goods'
import type { PurchaseType } from '@/components/order/types'
import type { OrderGoods } from '../api'
import { dayOf, isStay } from './days'
import { goodsOf } from './purchased'
import type { Checkout } from './records'

/** How many pieces can be bought. */

export const skusOf = ({ sku }: OrderGoods): Sku[] => {
  if (Array.isArray(sku)) return sku
  // Where there is none, the back end may send "" or {}.
  return sku && Object.keys(sku).length ? [sku] : []
}

const chosenSku = (goods: OrderGoods, skuId: string) => {
  const skus = skusOf(goods)
  const needsNoId = skus.length === 1 && !isOn(skuId)
  const isSingle = isSame(goods.spec_type, 10) || !Array.isArray(goods.sku) || needsNoId
  return isSingle ? skus[0] : skus.find((sku) => isSame(sku.spec_sku_id, skuId))
}

/** What was chosen, here or on the page before, isn't sold any more. */
export const hasLostVariant = (checkout: Checkout) => {
  const { skuId } = checkout.choice
  const goods = goodsOf(checkout)
  return isOn(skuId) && skusOf(goods).length > 0 && !chosenSku(goods, skuId)
}

/** The highest count, and what people hear who type more. */
export interface Limit {
  most: number
  refusal: string
}

const limit = (most: number, refusal = `最大购买数量为${most}`): Limit => ({ most, refusal })

/** The back end writes 0 where there is no limit. */
const unlessZero = (most: Numeric | undefined, tell?: (most: number) => string) =>
  toNumber(most) > 0 ? [limit(toNumber(most), tell?.(toNumber(most)))] : []

const tellOfSpec = (most: number) => `该规格最大购买数量为${most}`

/** Where the stock isn't told, the back end checks the order. */
export const limitsOfSku = (sku: Sku | undefined) => [
  ...(isSame(sku?.limit_buy, 20) ? unlessZero(sku?.limit_num, tellOfSpec) : []),
  ...(sku && isMissing(sku.stock_num) ? [] : [limit(toNumber(sku?.stock_num))]),
]

/** `isLimited`: 0 says that the buyer has had all that he may have, and not that there is no limit. */
const personalLimit = (most: Numeric | undefined, isLimited: boolean) =>
  isLimited && isSame(most, 0)
    ? [limit(0, '购买数量已达上限')]
    : unlessZero(most, (number) => `每人限购${number}件`)

const COUNTED: (PurchaseType | undefined)[] = ['ordinary', 'flashSale']

const limitsOf = (checkout: Checkout): Limit[] => {
  const { purchase, choice, answers } = checkout
  const isTiered = !purchase.isCart && purchase.isTiered
  if (isTiered || !COUNTED.includes(purchase.orderType)) return [limit(choice.count)]
  const goods = goodsOf(checkout)
  const sku = chosenSku(goods, choice.skuId)
  const isLimited = isSame(goods.limit_buy, 10)
  const showsLimit = isSame(goods.spec_type, 10) && isLimited && !goods.hide_info?.includes('limitBuy')
  // Prepaid cards lift what one person may buy.
  const hasCards = answers.activityCards.rows.length > 0
  const isPersonal = !hasCards && (isLimited || isSame(sku?.limit_buy, 20))
  const leftOfDay = dayOf(checkout)?.kucun
  // A room is free or taken by the night: without a stock of its own it can be had all the same.
  const ofSku = limitsOfSku(sku).filter(({ most }) => most > 0 || !isStay(checkout))
  return [
    ...ofSku,
    ...(showsLimit ? unlessZero(goods.limit_num, tellOfSpec) : []),
    ...(isPersonal ? personalLimit(answers.preview.max_buy_num, isLimited) : []),
    ...unlessZero(answers.hours?.daily_limit),
    ...(isMissing(leftOfDay) ? [] : [limit(toNumber(leftOfDay))]),
  ]
}

/** Of one package, for somebody who takes so many `others`: what one person may buy counts for all together. */
export const limitsOfPackage = (checkout: Checkout, sku: Sku, others: number): Limit[] => {
  const { purchase, answers } = checkout
  const isPersonal = COUNTED.includes(purchase.orderType) && isSame(goodsOf(checkout).limit_buy, 10)
  const personal = isPersonal ? personalLimit(answers.preview.max_buy_num, true) : []
  return [...limitsOfSku(sku), ...personal.map(({ most, refusal }) => limit(most - others, refusal))]
}

export const highest = (limits: Limit[]) => Math.min(...limits.map(({ most }) => most))

export const refusalAbove = (limits: Limit[], count: number) =>
  limits.find(({ most }) => count > most)?.refusal ?? ''

export const highestCount = (checkout: Checkout) => highest(limitsOf(checkout))

/** What has been chosen, as far as it can be bought. */
export const allowedCount = (checkout: Checkout) =>
  Math.max(1, Math.min(checkout.choice.count, highestCount(checkout)))

/** Whoever has won several pieces gets them all. */
export const lowestCount = ({ purchase, choice }: Checkout) =>
  purchase.orderType === 'prize' ? choice.count : 1

export const isAtLimit = (checkout: Checkout) => checkout.choice.count >= highestCount(checkout)

export const countRefusal = (count: number, checkout: Checkout) =>
  count >= 1 ? refusalAbove(limitsOf(checkout), count) : '数量不能小于1'

/** Beside the count. A group has a limit of its own, which the back end may not tell here. */
export const limitText = (checkout: Checkout) => {
  const { is_limit, limit_num: ofGroup } = checkout.answers.preview.groups ?? {}
  const { limit_buy, limit_num: ofGoods } = goodsOf(checkout)
  const isGroup = checkout.purchase.orderType === 'group'
  const isLimited = isGroup ? isSame(is_limit, 1) : isSame(limit_buy, 10)
  const most = toNumber(isGroup ? ofGroup : ofGoods)
  return isLimited && most > 0 ? `(每人限购${most}件)` : ''
}
