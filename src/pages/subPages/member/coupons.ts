import type { Shown } from '@/common/matters'
import type { Submission } from '@/common/submission'
import { takeCoupon } from '@/components/coupon/api'
import { couponExchange } from '@/components/coupon/matters'
import { isReceived } from '@/components/coupon/terms'
import type { MemberCouponRow } from './api'

/** A coupon for members; `record` shows who has it. */
export const takeMemberCoupon = async (
  receiving: Pick<Submission, 'send'>,
  coupon: MemberCouponRow,
  record: Shown,
) => {
  const { coupon_id: id = '' } = coupon
  if (isReceived(coupon)) return
  const reread = () => record.refresh(true)
  await receiving.send(() => takeCoupon(id, { is_member: 1 }), {
    ...couponExchange(coupon, record.askedAt, reread),
    done: ({ msg }) => msg ?? '',
    reread,
  })
}
