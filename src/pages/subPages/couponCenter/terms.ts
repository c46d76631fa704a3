import { shopDateFormat } from '@/common/dates'
import { isSame, toNumber } from '@/common/values'
import type { CouponDetail } from '@/components/coupon/api'

/** How long a coupon on offer will hold. */
export const offerTerm = ({ expire_type: kind, expire_day, start_time, end_time }: CouponDetail) => {
  const days = toNumber(expire_day) || '-'
  if (isSame(kind, 10)) {
    const from = shopDateFormat(start_time, { format: 'YYYY年MM月DD日 HH:mm' })
    return `有效期:${from}至${shopDateFormat(end_time, { format: 'YYYY.MM.DD HH:mm' })}`
  }
  if (isSame(kind, 20)) return '领取后当日可用'
  if (isSame(kind, 30)) return `领取后次日起${days}天内可用`
  return isSame(kind, 40) ? `领取后当日起${days}天内可用` : ''
}
