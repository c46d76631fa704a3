import { fromCents, timesRate, toCents, type Cents } from '@/common/money'
import type { Numeric } from '@/common/records'
import type { UserCoupon } from '@/components/coupon/userCoupon'
import { isMissing, isSame, isZero, toNumber } from '@/common/values'
import type { ActivityCard } from '../api'
import type { DeliveryKind } from './delivery'

/** Money of the checkout, in whole cents. */

export interface Offers {
  coupons: UserCoupon[]
  envelopes: UserCoupon[]
}

export const isFreightCoupon = (coupon: UserCoupon | null | undefined) => isSame(coupon?.coupon_type, 30)

/** What a coupon takes off the goods, or a freight coupon off the fee for sending them. */
export const couponCut = (coupon: UserCoupon, { goods, fee }: { goods: Cents; fee: Cents }): Cents => {
  const off = toCents(coupon.reduce_price)
  if (isFreightCoupon(coupon)) return Math.min(fee, off)
  if (!isSame(coupon.coupon_type, 20)) return Math.min(goods, off)
  // The discount counts tenths: 8.5 leaves 85 %.
  const cut = goods - timesRate(goods, toNumber(coupon.discount) || 10, 10)
  return isSame(coupon.max_price_type, 1) ? Math.min(cut, toCents(coupon.max_price)) : cut
}

/** What a row of the bill is for, in the order in which they stand there. */
export type BillRowKind =
  | 'goods'
  | 'activityCards'
  | 'member'
  | 'points'
  | 'leader'
  | 'coupon'
  | 'parcel'
  | 'courier'
  | 'packing'
  | 'membership'

export interface BillRow {
  kind: BillRowKind
  /** Below 0 for what is taken off. */
  amount: Cents
}

export interface OrderCosts {
  kind: DeliveryKind
  goods: Cents
  /** What activity cards make of the price; nothing without them. */
  cardsPrice?: Cents
  memberSaving: Cents
  /** Of a member card that is bought with the order; nothing without one. */
  membership?: Cents
  /** What points take off, if they are used. */
  points: Cents
  usesPoints: boolean
  leaderDiscount: Cents
  /** All of the back end; none where the order takes none. */
  offers: Offers
  /** The one that was chosen. */
  couponId?: Numeric
  parcelFee: Cents
  courierFee: Cents
  packingFee: Cents
}

export interface OrderPrice {
  /** They add up to what is to be paid. What has no row here is not ordered, either. */
  rows: BillRow[]
  payable: Cents
  /** Those that take something off the order as it stands. */
  offers: Offers
  coupon: UserCoupon | null
}

const priceWithCards = (goods: Cents, cardsPrice: Cents): OrderPrice => ({
  rows: [
    { kind: 'goods', amount: goods },
    { kind: 'activityCards', amount: cardsPrice - goods },
  ],
  payable: cardsPrice,
  offers: { coupons: [], envelopes: [] },
  coupon: null,
})

export const priceOrder = (order: OrderCosts): OrderPrice => {
  if (order.cardsPrice !== undefined) return priceWithCards(order.goods, order.cardsPrice)
  const rows: BillRow[] = [{ kind: 'goods', amount: order.goods }]
  const add = (kind: BillRowKind, amount: Cents) => rows.push({ kind, amount })
  let goods = order.goods
  const takeOff = (kind: BillRowKind, most: Cents) => {
    const cut = Math.min(goods, most)
    if (cut <= 0) return false
    goods -= cut
    add(kind, -cut)
    return true
  }
  const isMemberPrice = takeOff('member', order.memberSaving)
  if (order.usesPoints) takeOff('points', order.points)
  takeOff('leader', order.leaderDiscount)

  const left = { goods, fee: order.kind === 'express' ? order.parcelFee : 0 }
  // The back end has looked at the thresholds, but doesn't know whether points are used.
  const worth = order.goods - (order.usesPoints ? order.points : 0)
  const isOffered = (coupon: UserCoupon) =>
    couponCut(coupon, left) > 0 &&
    !(order.points > 0 && isZero(coupon.rule) && toCents(coupon.rule_min_money) > worth)
  const offers = {
    coupons: order.offers.coupons.filter(isOffered),
    envelopes: order.offers.envelopes.filter(isOffered),
  }
  const isChosen = ({ user_coupon_id: id }: UserCoupon) => isSame(id, order.couponId)
  const coupon = [...offers.coupons, ...offers.envelopes].find(isChosen) ?? null
  if (coupon) add('coupon', -couponCut(coupon, left))

  if (order.kind === 'express') add('parcel', order.parcelFee)
  if (order.kind === 'city') {
    add('courier', order.courierFee)
    add('packing', order.packingFee)
  }
  if (isMemberPrice && order.membership !== undefined) add('membership', order.membership)
  return { rows, payable: rows.reduce((sum, { amount }) => sum + amount, 0), offers, coupon }
}

/** Each card pays for one piece, and for every night of a stay. As long as some are missing they count as the first. */
export const activityCardsPrice = (cards: ActivityCard[], count: number, nights = 1): Cents =>
  Array.from({ length: count }, (_, place) => toCents((cards[place] ?? cards[0]).discount_price)).reduce(
    (sum, price) => sum + price * nights,
    0,
  )

/** An amount on the screen: two decimals, and "0" for none. A "0.00" of the back end stays. */
export const showMoney = (amount: Numeric | null | undefined) => {
  if (isMissing(amount) || amount === 0) return '0'
  return fromCents(toCents(amount))
}
