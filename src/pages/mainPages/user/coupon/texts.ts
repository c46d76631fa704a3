import { toTimeStamp } from '@/common/dates'
import type { Numeric } from '@/common/records'
import { formatTime, removePoint } from '@/common/util'
import { isMissing, isSame, isZero, wholeText } from '@/common/values'
import type { CouponDetail } from '@/components/coupon/api'

const day = (time?: Numeric) => {
  const stamp = toTimeStamp(time)
  return Number.isNaN(stamp) ? '' : formatTime(stamp / 1000, 'date', '.')
}

export const isDiscount = ({ coupon_type: type }: CouponDetail) => isSame(type, 20)
export const isRandom = ({ coupon_type: type }: CouponDetail) => isSame(type, 40)

/** When a coupon can be used; `couponWord` is the operator's name for coupons. */
export const ruleText = (coupon: CouponDetail, couponWord: string) => {
  if (isMissing(coupon.coupon_id)) return ''
  if (!isZero(coupon.rule)) return `无门槛${couponWord}`
  const start = `满${removePoint(coupon.rule_min_money)}`
  if (isSame(coupon.coupon_type, 30)) return `${start}立减${removePoint(coupon.reduce_price)}元运费`
  if (isDiscount(coupon) && isSame(coupon.max_price_type, 1)) {
    return `${start}可使用,最多优惠${removePoint(coupon.max_price)}元`
  }
  return `${start}可使用`
}

export const offeredAmount = (coupon: CouponDetail) => {
  if (isRandom(coupon)) return `${coupon.min ?? ''}~${coupon.max ?? ''}`
  return String((isDiscount(coupon) ? coupon.discount : coupon.reduce_price) ?? '')
}

export const offeredTerm = ({ expire_type: kind, expire_day, start_time, end_time }: CouponDetail) => {
  if (isSame(kind, 10)) return wholeText`有效期:${day(start_time)}-${day(end_time)}`
  return isSame(kind, 20) ? '领取后当日可用' : `领取后次日起${expire_day ?? ''}天内可用`
}

export const heldTerm = ({ expire_type: kind }: CouponDetail, stime?: Numeric, etime?: Numeric) =>
  wholeText`有效期:${isSame(kind, 20) ? day(stime) : wholeText`${day(stime)}-${day(etime)}`}`
