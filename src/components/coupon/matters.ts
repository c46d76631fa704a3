import { app } from '@/common/app'
import type { Matter, Shown } from '@/common/matters'
import type { Numeric } from '@/common/records'
import { SingleRecord } from '@/common/singleRecord'
import { couponName, fetchCoupon, isHeld, type CouponDetail } from './api'

type ReadCoupon = Shown & { readonly value?: CouponDetail | null }

/** A coupon that something asked for at `askedAt` offers; `onHeld` shows there that the person has it. */
export const listedCoupon = (id: Numeric, askedAt: number, onHeld: () => unknown): ReadCoupon =>
  new SingleRecord(
    () => fetchCoupon(id),
    null,
    askedAt,
    (coupon) => isHeld(coupon) && onHeld(),
  )

/** What is open of a coupon, wherever it is taken. */
export const couponMatter = (id: Numeric, record?: ReadCoupon, points = 0): Matter => ({
  name: couponName(id),
  guess: `优惠券可能已经${points ? '兑换' : '领取'}成功`,
  record,
  isOver: () => isHeld(record?.value),
  isCostly: points > 0,
  look: () => app.navigationTo({ url: 'pages/subPages/couponCenter/myList' }),
})
