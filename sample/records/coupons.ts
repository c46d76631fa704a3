import type { UserCoupon } from '../../src/common/userCoupon.ts'
import type { Shop } from '../shop.ts'
import { Refusal } from '../theme.ts'
import type { User } from './user.ts'

const DAY = 24 * 60 * 60
let nextId = 31

/** A coupon of the shop. Whoever takes one holds it from then on. */
export interface Coupon {
  coupon_id: number
  name: string
  /** 10 amount off, 20 discount, 30 freight, 40 random amount. */
  coupon_type: number
  reduce_price?: string
  discount?: string
  min?: string
  max?: string
  /** 1: usable without a threshold. */
  rule: number
  rule_min_money: string
  use_desc?: string
}

export const createCoupons = (): Coupon[] => [
  { coupon_id: 11, name: '新客立减', coupon_type: 10, reduce_price: '15', rule: 0, rule_min_money: '60' },
  { coupon_id: 12, name: '下午茶折扣', coupon_type: 20, discount: '8.5', rule: 1, rule_min_money: '0' },
  { coupon_id: 13, name: '包邮券', coupon_type: 30, reduce_price: '8', rule: 0, rule_min_money: '39' },
  { coupon_id: 14, name: '手气券', coupon_type: 40, min: '1', max: '20', rule: 1, rule_min_money: '0' },
]

/** What somebody holds of the shop's coupons, usable for a month. */
export const createUserCoupon = (owner: User, given: Partial<HeldCoupon> & { name: string }): HeldCoupon => {
  const now = Math.round(Date.now() / 1000)
  return {
    user_coupon_id: nextId++,
    user_id: owner.user_id,
    coupon_type: 10,
    rule: 1,
    rule_min_money: '0.00',
    expire_type: 10,
    stime: String(now - DAY),
    etime: String(now + 30 * DAY),
    ...given,
  }
}

export interface HeldCoupon extends UserCoupon {
  user_id: number
  /** The shop's coupon that it came from. */
  coupon_id?: number
}

/** Coupons and red envelopes that the sample's shopper has brought along. */
export const createUserCoupons = (owner: User): HeldCoupon[] => [
  createUserCoupon(owner, {
    ...{ name: '满 60 减 15', reduce_price: '15.00', rule: 0, rule_min_money: '60.00' },
    use_desc: '全场通用，特价商品除外',
  }),
  createUserCoupon(owner, {
    ...{ name: '八五折，最多减 20', coupon_type: 20, discount: '8.5', max_price_type: 1, max_price: '20.00' },
  }),
  createUserCoupon(owner, { name: '运费立减', coupon_type: 30, reduce_price: '6.00' }),
  createUserCoupon(owner, { name: '老朋友红包', reduce_price: '2.00', bonus_id: 9 }),
]

export const couponsOf = ({ userCoupons }: Shop, user: Pick<User, 'user_id'> | null | undefined) =>
  userCoupons.filter(({ user_id: owner }) => owner === user?.user_id)

/** The shop's coupons that this person has not taken yet. */
export const offeredTo = (shop: Shop, user: Pick<User, 'user_id'> | null | undefined) => {
  const held = couponsOf(shop, user).map(({ coupon_id: id }) => id)
  const now = Date.now()
  const dates = { start_time: now - 5 * DAY * 1000, end_time: now + 25 * DAY * 1000, expire_type: 10 }
  return shop.coupons
    .filter(({ coupon_id: id }) => !held.includes(id))
    .map((coupon) => ({ ...coupon, ...dates }))
}

export const takeCoupon = (shop: Shop, user: User, couponId: string) => {
  const coupon = shop.coupons.find(({ coupon_id: id }) => String(id) === couponId)
  if (!coupon) throw new Refusal('优惠券已领完')
  if (!offeredTo(shop, user).some(({ coupon_id: id }) => id === coupon.coupon_id)) {
    throw new Refusal('您已领取过该优惠券')
  }
  const { min, max, ...rest } = coupon
  // A random amount is drawn when the coupon is taken.
  const drawn = min && max ? { coupon_type: 10, reduce_price: '6.60' } : {}
  const held = createUserCoupon(user, { ...rest, ...drawn })
  shop.userCoupons.unshift(held)
  return held
}
