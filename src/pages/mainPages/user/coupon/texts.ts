import { toTimeStamp } from '@/common/dates'
import type { Numeric } from '@/common/records'
import { formatTime, removePoint } from '@/common/util'
import { isMissing, isSame, wholeText } from '@/common/values'
import type { CouponDetail } from '@/components/coupon/api'
import { amountOf, conditionsOf, couponTerms, lastingText } from '@/components/coupon/terms'

const day = (time?: Numeric) => {
  const stamp = toTimeStamp(time)
  return Number.isNaN(stamp) ? '' : formatTime(stamp / 1000, 'date', '.')
}

export const isDiscount = (coupon: CouponDetail) => couponTerms(coupon).kind === 'discount'
export const isRandom = (coupon: CouponDetail) => couponTerms(coupon).kind === 'random'

/** When a coupon can be used; `couponWord` is the operator's name for coupons. */
export const ruleText = (coupon: CouponDetail, couponWord: string) => {
  if (isMissing(coupon.coupon_id)) return ''
  const { kind, off } = couponTerms(coupon)
  const sayMinimum = (least: Numeric) => {
    const start = `满${removePoint(least)}`
    if (kind === 'freight') return `${start}立减${removePoint(off)}元运费`
    const isCapped = kind === 'discount' && isSame(coupon.max_price_type, 1)
    return `${start}可使用${isCapped ? `,最多优惠${removePoint(coupon.max_price)}元` : ''}`
  }
  return conditionsOf(coupon, sayMinimum) || `无门槛${couponWord}`
}

export const offeredAmount = (coupon: CouponDetail) => String(amountOf(coupon, '~'))

export const offeredTerm = (coupon: CouponDetail) => {
  const terms = couponTerms(coupon)
  if (terms.lasts === 'dates') return wholeText`有效期:${day(terms.first)}-${day(terms.last)}`
  return lastingText(terms)
}

export const heldTerm = ({ expire_type }: CouponDetail, stime?: Numeric, etime?: Numeric) => {
  const { lasts, first, last } = couponTerms({ expire_type, stime, etime })
  return wholeText`有效期:${lasts === 'today' ? day(first) : wholeText`${day(first)}-${day(last)}`}`
}
