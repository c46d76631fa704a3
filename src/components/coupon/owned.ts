/*
 * Builds what a ticket shows of a coupon that a user holds: the general card, with its button
 * fields overwritten by the later ones, plus the term read from couponTerms.
 */
import { couponItemConverter, OWNED } from './card'
import type { Numeric } from '@/common/records'
import { formatTime } from '@/common/util'
import { toNumber, wholeText } from '@/common/values'
import type { TicketCoupon } from './CouponOwned.vue'
import { couponTerms } from './terms'
import type { UserCoupon } from './userCoupon'

const day = (time?: Numeric) => (toNumber(time) ? formatTime(time ?? '', 'date', '/') : '')

/**
 * With lasts 'today' only the first day is written, otherwise both ends as a range.
 */
const termOf = (coupon: Partial<UserCoupon>) => {
  const { lasts, first, last } = couponTerms(coupon)
  return lasts === 'today' ? day(first) : wholeText`${day(first)}-${day(last)}`
}

/** What `CouponOwned` shows of it. Without a button, unless the page gives it one. */
export const ticketOf = (coupon: Partial<UserCoupon>, cateType = 'coupon_list'): TicketCoupon => ({
  ...couponItemConverter(coupon, OWNED),
  term: termOf(coupon),
  useDesc: coupon.use_desc,
  labelNewVisible: coupon.coupon_new,
  btnStatus: -1,
  btnText: '',
  btnReceiveVisible: false,
  cateType,
})
