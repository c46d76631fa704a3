import type { Shown } from '@/common/matters'
import type { Submission } from '@/common/submission'
import { isSame } from '@/common/values'
import { takeCoupon } from '@/components/coupon/api'
import { couponMatter } from '@/components/coupon/matters'
import type { MemberCouponRow } from './api'

/** A coupon for members; `record` shows who has it. */
export const takeMemberCoupon = async (
  receiving: Pick<Submission, 'send'>,
  { coupon_id: id = '', is_receive: isReceived }: MemberCouponRow,
  record: Shown,
) => {
  if (isSame(isReceived, 1)) return
  await receiving.send(() => takeCoupon(id, { is_member: 1 }), {
    done: ({ msg }) => msg ?? '',
    matter: { ...couponMatter(id), record },
  })
}
