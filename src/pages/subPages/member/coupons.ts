import type { Shown } from '@/common/matters'
import type { Submission } from '@/common/submission'
import { isSame } from '@/common/values'
import { takeCoupon } from '@/components/coupon/api'
import { couponExchange } from '@/components/coupon/matters'
import type { MemberCouponRow } from './api'

/** A coupon for members; `record` shows who has it. */
export const takeMemberCoupon = async (
  receiving: Pick<Submission, 'send'>,
  coupon: MemberCouponRow,
  record: Shown,
) => {
  const { coupon_id: id = '', is_receive: isReceived } = coupon
  if (isSame(isReceived, 1)) return
  const reread = () => record.refresh(true)
  await receiving.send(() => takeCoupon(id, { is_member: 1 }), {
    ...couponExchange(coupon, record.askedAt, reread),
    done: ({ msg }) => msg ?? '',
    reread,
  })
}
