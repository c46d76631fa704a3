import { fromCents, timesRate, toCents, type Cents } from '@/common/money'
import type { Numeric } from '@/common/records'
import type { UserCoupon } from '@/components/coupon/userCoupon'
import { isMissing, isSame, toNumber } from '@/common/values'
import type { ActivityCard } from '../api'
import type { DeliveryKind } from './delivery'

/** Money of the checkout, in whole cents. */

export interface Offers {
  coupons: UserCoupon[]
  envelopes: UserCoupon[]
}

export const isFreightCoupon = (coupon: UserCoupon | null | undefined) => isSame(coupon?.coupon_type, 30)

/** What a coupon takes off an amount; a freight coupon names its own sum and leaves the amount alone. */
export const couponCut = (coupon: UserCoupon, amount: Cents): Cents => {
  const type = String(coupon.coupon_type)
  if (['10', '30', '40'].includes(type)) return toCents(coupon.reduce_price)
  if (type !== '20') return 0
  // The discount counts tenths: 8.5 leaves 85 %.
  const cut = amount - timesRate(amount, toNumber(coupon.discount), 10)
  const isCapped = isSame(coupon.max_price_type, 1)
  return isCapped ? Math.min(cut, toCents(coupon.max_price)) : cut
}

export interface OfferLimits {
  kind: DeliveryKind
  /** Coupons that ask for a larger order are not offered; nothing where their threshold isn't looked at. */
  amount?: Cents
}

export const isOffered = (coupon: UserCoupon, { kind, amount }: OfferLimits) => {
  // It takes nothing off any other fee, and would be spent for nothing.
  if (kind !== 'express' && isFreightCoupon(coupon)) return false
  return amount === undefined || !isSame(coupon.rule, 0) || toCents(coupon.rule_min_money) <= amount
}

export const offeredCoupons = ({ coupons, envelopes }: Offers, limits: OfferLimits): Offers => ({
  coupons: coupons.filter((coupon) => isOffered(coupon, limits)),
  envelopes: envelopes.filter((coupon) => isOffered(coupon, limits)),
})

export interface OrderCosts {
  kind: DeliveryKind
  orderType: string
  /** Of the preview. */
  goods: Numeric
  isPackage: boolean
  /** What packages cost beyond `goods`. */
  packages: Cents
  expressFee: Numeric
  /** Fee for the packages chosen since; -1 for none. */
  packageFee: Numeric
  packingFee: Numeric
  cityFee: Numeric
  usesPoints: boolean
  pointsMoney: Numeric
  memberDiscount: Numeric
  leaderDiscount: Cents
  /** A member card that is bought with the order. */
  cardPrice: Numeric | null
  coupon: UserCoupon | null
  /** What activity cards make of the price; nothing without them. */
  cardsPrice?: Cents
}

export interface OrderPrice {
  payable: Cents
  /** What the coupon takes off. */
  cut: Cents
  expressFee: Cents
  /** The goods after points, by which coupons are offered; nothing when points play no part. */
  couponAmount?: Cents
}

const less = (amount: Cents, cut: Cents) => Math.max(0, amount - cut)

export const priceOrder = (order: OrderCosts): OrderPrice => {
  const { coupon, isPackage } = order
  const memberDiscount = toCents(order.memberDiscount)
  const points = toCents(order.pointsMoney)
  const fullFee = toCents(order.expressFee)
  const expressFee = isFreightCoupon(coupon) ? less(fullFee, toCents(coupon?.reduce_price)) : fullFee
  const hasCard = order.cardPrice !== null

  let goods = Math.max(0, toCents(order.goods))
  let couponAmount: Cents | undefined
  if (!isPackage && points > 0) {
    if (order.usesPoints) goods = less(goods, points)
    couponAmount = goods
  }
  if (!isPackage && order.orderType === '1' && (hasCard || memberDiscount > 0))
    goods = less(goods, memberDiscount)
  goods = less(goods, order.leaderDiscount)
  const cut = coupon && !isPackage ? couponCut(coupon, goods) : 0
  if (!isFreightCoupon(coupon)) goods = less(goods, cut)

  const sendingFee = toNumber(order.packageFee) === -1 ? expressFee : toCents(order.packageFee)
  // The back end names a fee for every delivery, but only a parcel has a row for it.
  const sending = order.kind === 'express' ? sendingFee : 0
  const packages = isPackage ? order.packages - memberDiscount : 0
  const city = order.kind === 'city' ? toCents(order.packingFee) + toCents(order.cityFee) : 0
  const total = goods + sending + packages + city + toCents(order.cardPrice)
  const payable = order.cardsPrice ?? Math.max(0, total)
  return { payable, cut, expressFee: sendingFee, couponAmount }
}

/** Each card pays for one unit, and for every night of a stay. */
export const activityCardsPrice = (cards: ActivityCard[], count: number, nights?: number) =>
  cards.length ? toCents(cards[0].discount_price) * count * (nights || 1) : 0

/** An amount on the screen: two decimals, and "0" for none. A "0.00" of the back end stays. */
export const showMoney = (amount: Numeric | null | undefined) => {
  if (isMissing(amount) || amount === 0) return '0'
  return fromCents(toCents(amount))
}
