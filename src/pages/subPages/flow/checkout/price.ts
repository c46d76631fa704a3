import { fromCents, timesRate, toCents, type Cents } from '@/common/money'
import type { Numeric } from '@/common/records'
import { couponTerms } from '@/components/coupon/terms'
import type { UserCoupon } from '@/components/coupon/userCoupon'
import { isMissing, isSame, toNumber } from '@/common/values'
import type { ActivityCard } from '../api'
import type { DeliveryKind } from './delivery'

/** Money of the checkout, in whole cents. */

export interface Offers {
  coupons: UserCoupon[]
  envelopes: UserCoupon[]
}

export const isFreightCoupon = (coupon: UserCoupon | null | undefined) =>
  Boolean(coupon) && couponTerms(coupon!).kind === 'freight'

/** What a coupon takes off the goods, or a freight coupon off the fee for sending them. */
export const couponCut = (coupon: UserCoupon, { goods, fee }: { goods: Cents; fee: Cents }): Cents => {
  const off = toCents(coupon.reduce_price)
  if (isFreightCoupon(coupon)) return Math.min(fee, off)
  if (couponTerms(coupon).kind !== 'discount') return Math.min(goods, off)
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

/**
 * Some coupons don't go with points: these bring the order below its least amount, or leave it nothing to take off.
 * `withCoupon`: the coupon that was chosen goes first then. `first`: the points do, and the coupon waits.
 */
export type PointsWish = 'withCoupon' | 'first' | 'never'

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
  pointsWish: PointsWish
  leaderDiscount: Cents
  /** All that the back end offers; none if this order takes no coupons. */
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
  /** Those that take something off the order, if need be without points. */
  offers: Offers
  coupon: UserCoupon | null
  /** `useless`: they would make it no cheaper. `ousted`: they don't go with the coupon. */
  points: 'useless' | 'used' | 'kept' | 'ousted'
}

const priceWithCards = (goods: Cents, cardsPrice: Cents): OrderPrice => ({
  rows: [
    { kind: 'goods', amount: goods },
    { kind: 'activityCards', amount: cardsPrice - goods },
  ],
  payable: cardsPrice,
  offers: { coupons: [], envelopes: [] },
  coupon: null,
  points: 'useless',
})

interface Bill extends Pick<OrderPrice, 'rows' | 'payable' | 'coupon'> {
  /** What the goods come to. */
  goods: Cents
}

/** With points and a coupon, or without. A coupon that doesn't fit then is left out. */
const addUp = (order: OrderCosts, points: Cents, wanted?: UserCoupon): Bill => {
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
  takeOff('points', points)
  takeOff('leader', order.leaderDiscount)

  const fee = order.kind === 'express' ? order.parcelFee : 0
  // The back end has looked at the thresholds, but doesn't know whether points are used.
  const isBelow = points > 0 && wanted && toCents(couponTerms(wanted).least) > order.goods - points
  const cut = wanted && !isBelow ? couponCut(wanted, { goods, fee }) : 0
  if (cut > 0) add('coupon', -cut)
  if (!isFreightCoupon(wanted)) goods -= cut

  if (order.kind === 'express') add('parcel', order.parcelFee)
  if (order.kind === 'city') {
    add('courier', order.courierFee)
    add('packing', order.packingFee)
  }
  if (isMemberPrice && order.membership !== undefined) add('membership', order.membership)
  const payable = rows.reduce((sum, { amount }) => sum + amount, 0)
  return { rows, payable, goods, coupon: (cut > 0 && wanted) || null }
}

const withPoints = (order: OrderCosts, wanted?: UserCoupon) => {
  const without = addUp(order, 0, wanted)
  const bill = addUp(order, order.points, wanted)
  const isRival = Boolean(without.coupon && !bill.coupon)
  const isUseful = isRival ? without.goods > 0 : bill.payable < without.payable
  if (!isUseful) return { ...without, points: 'useless' as const }
  if (order.pointsWish === 'never') return { ...without, points: 'kept' as const }
  if (isRival && order.pointsWish === 'withCoupon') return { ...without, points: 'ousted' as const }
  return { ...bill, points: 'used' as const }
}

export const priceOrder = (order: OrderCosts): OrderPrice => {
  if (order.cardsPrice !== undefined) return priceWithCards(order.goods, order.cardsPrice)
  const isOffered = (coupon: UserCoupon) => Boolean(addUp(order, 0, coupon).coupon)
  const offers = {
    coupons: order.offers.coupons.filter(isOffered),
    envelopes: order.offers.envelopes.filter(isOffered),
  }
  const isChosen = ({ user_coupon_id: id }: UserCoupon) => isSame(id, order.couponId)
  const { rows, payable, coupon, points } = withPoints(
    order,
    [...offers.coupons, ...offers.envelopes].find(isChosen),
  )
  return { rows, payable, offers, coupon, points }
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
