import { app } from '@/common/app'
import type { Numeric } from '@/common/records'
import type { UserCoupon } from '@/components/coupon/userCoupon'
import { expectRecord, listOf } from '@/common/values'

/** A coupon to be taken, or a red packet that the user holds. */
export interface ReceivableCoupon {
  coupon_id?: Numeric
  name?: string
  coupon_type?: Numeric
  reduce_price?: Numeric
  discount?: Numeric
  min?: Numeric
  max?: Numeric
  rule?: Numeric
  rule_min_money?: Numeric
  /** 1: a discount with a limit. */
  max_price_type?: Numeric
  max_price?: Numeric
  expire_type?: Numeric
  expire_day?: Numeric
  start_time?: Numeric
  end_time?: Numeric
  use_desc?: string
  integral?: Numeric
  /** Of a red packet, in Unix seconds. */
  stime?: Numeric
  etime?: Numeric
}

export interface CouponKey {
  coupon_id: string
  bonus_id: string
}

export const fetchReceivable = async ({ coupon_id: id, bonus_id }: CouponKey) =>
  expectRecord((await app._getP<ReceivableCoupon>('coupon/details', { id, bonus_id })).data)

export const fetchHeld = async (type: string, data_type: string) =>
  listOf((await app._getP<UserCoupon[] | null>('user.Coupon/lists', { data_type, no_login: 1, type })).data)
