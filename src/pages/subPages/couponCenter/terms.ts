import { shopDateFormat } from '@/common/dates'
import { toNumber } from '@/common/values'
import type { CouponDetail } from '@/components/coupon/api'
import { couponTerms, lastingText } from '@/components/coupon/terms'

/** How long a coupon on offer will hold. */
export const offerTerm = (coupon: CouponDetail) => {
  const { lasts, first, last, days } = couponTerms(coupon)
  if (lasts === 'dates') {
    const from = shopDateFormat(first, { format: 'YYYY年MM月DD日 HH:mm' })
    return `有效期:${from}至${shopDateFormat(last, { format: 'YYYY.MM.DD HH:mm' })}`
  }
  return lastingText({ lasts, days: toNumber(days) || '-' })
}
