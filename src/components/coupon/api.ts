import { app } from '@/common/app'
import type { Once } from '@/common/doubts'
import type { Numeric } from '@/common/records'

export interface TakenCoupon {
  /** What a random coupon has come to. */
  coupon_price?: Numeric
  /** Unix seconds. */
  stime?: Numeric
  etime?: Numeric
}

interface Taking {
  /** The back end knows the route in two spellings, and each area keeps to its own. */
  route?: 'user.coupon/receive' | 'user.Coupon/receive'
  /** Of a coupon that is offered for a limited time. */
  type?: Numeric
  /** 1: offered to members. */
  is_member?: Numeric
}

/** Gives the whole answer: some pages show its message. */
export const takeCoupon = (coupon_id: Numeric, { route = 'user.coupon/receive', ...offer }: Taking = {}) =>
  app._postP<TakenCoupon | null>(route, { coupon_id, ...offer })

/** For whoever hears nothing of it. A free coupon may be asked for again, points are not paid twice unasked. */
export const couponOnce = (id: Numeric | undefined, points = 0): Once<never> => ({
  about: `coupon ${id}`,
  guess: `优惠券可能已经${points ? '兑换' : '领取'}成功`,
  look: () => app.navigationTo({ url: 'pages/subPages/couponCenter/myList' }),
  mayRepeat: !points,
})
