import { couponItemConverter, OWNED, withNumbers } from '@/common/dataConverter'
import type { Numeric } from '@/common/records'
import { formatTime } from '@/common/util'
import { isSame, toNumber, wholeText } from '@/common/values'
import type { TicketCoupon } from './CouponOwned.vue'
import type { UserCoupon } from './userCoupon'

const day = (time?: Numeric) => (toNumber(time) ? formatTime(time ?? '', 'date', '/') : '')

const termOf = ({ expire_type: kind, stime, etime }: Partial<UserCoupon>) =>
  isSame(kind, 20) ? day(stime) : wholeText`${day(stime)}-${day(etime)}`

/** What `CouponOwned` shows of it. Without a button, unless the page gives it one. */
export const ticketOf = (coupon: Partial<UserCoupon>, cateType = 'coupon_list'): TicketCoupon => ({
  ...couponItemConverter(withNumbers(coupon), OWNED),
  term: termOf(coupon),
  useDesc: coupon.use_desc,
  labelNewVisible: coupon.coupon_new,
  btnStatus: -1,
  btnText: '',
  btnReceiveVisible: false,
  cateType,
})
