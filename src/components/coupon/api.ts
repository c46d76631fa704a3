import { app } from '@/common/app'
import { COUPON_LISTS, type CouponRecord } from '@/common/dataConverter'
import type { ImageRecord, Numeric } from '@/common/records'
import { expectRecord, withLists } from '@/common/values'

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

export interface CouponDetail extends CouponRecord {
  coupon_image?: ImageRecord[]
  people_num?: Numeric
  user_image?: { avatarUrl?: string }[]
  /** 10 fixed dates, 20 the day of receipt, 30 from the next day on, 40 from that day on. */
  expire_type?: Numeric
  start_time?: Numeric
  end_time?: Numeric
  expire_day?: Numeric
  /** 1: offered for a limited time only. */
  tl_coupon?: Numeric
}

export const fetchCoupon = async (id: Numeric) => {
  const { data } = await app._postP<CouponDetail>('Coupon/details', { id })
  return withLists(expectRecord(data), 'coupon_image', 'user_image', ...COUPON_LISTS)
}
