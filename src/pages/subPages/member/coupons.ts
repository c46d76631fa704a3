import { defineComponent } from 'vue'
import { app } from '@/common/app'
import { submission } from '@/common/submission'
import { isSame } from '@/common/values'
import { couponOnce, takeCoupon } from '@/components/coupon/api'
import type { MemberCouponRow } from './api'

/** Pages that give coupons to members. */
export const memberCoupons = defineComponent({
  data: () => ({ receiving: submission() }),
  methods: {
    /** Whether the user has it now. */
    async takeMemberCoupon({ coupon_id: id = '', is_receive: isReceived }: MemberCouponRow) {
      if (isSame(isReceived, 1)) return false
      const answer = await this.receiving.send(() => takeCoupon(id, { is_member: 1 }), {
        ifLost: couponOnce(id),
      })
      if (answer) app.showSuccess(answer.msg ?? '')
      return Boolean(answer)
    },
  },
})

/** The rows may be others by now: the one with this id is marked, wherever it stands. */
export const markReceived = (rows: MemberCouponRow[], id: unknown) => {
  for (const row of rows) if (isSame(row.coupon_id, id)) row.is_receive = 1
}
