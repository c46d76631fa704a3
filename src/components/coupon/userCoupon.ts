import type { CouponRecord } from './terms'
import type { Numeric, State } from '@/common/records'
import { formatTime } from '@/common/util'

/** A coupon or red envelope that a user holds. */
export interface UserCoupon extends CouponRecord {
  user_coupon_id: Numeric
  /** 10 amount off, 20 discount, 30 freight, 40 random amount. */
  coupon_type: State<10 | 20 | 30 | 40>
  reduce_price?: Numeric
  discount?: Numeric
  name: string
  /** 1: usable without a threshold. */
  rule: Numeric
  rule_min_money?: Numeric
  /** 20: shows the start date only. */
  expire_type?: State<10 | 20 | 30 | 40>
  /** Unix seconds, until `showDates` puts dates in their place. */
  stime: string
  etime: string
  use_desc?: string
  is_use?: Numeric
  /** 1 expired, 2 not yet valid. */
  state?: State<0 | 1 | 2>
  bonus_id?: Numeric
  /** Marks it as new. */
  coupon_new?: unknown
}

/** Puts the dates in place of the stamps, once. */
export const showDates = (coupons: UserCoupon[]) => {
  for (const coupon of coupons) {
    if (String(coupon.stime).includes('/')) continue
    coupon.stime = formatTime(coupon.stime, 'date', '/')
    coupon.etime = formatTime(coupon.etime, 'date', '/')
  }
}
