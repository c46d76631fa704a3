import { defineComponent } from 'vue'
import type { Shown } from '@/common/matters'
import { submission } from '@/common/submission'
import { isSame } from '@/common/values'
import { takeCoupon } from '@/components/coupon/api'
import { couponMatter } from '@/components/coupon/matters'
import type { MemberCouponRow } from './api'

/** Pages that give coupons to members. */
export const memberCoupons = defineComponent({
  data: () => ({ receiving: submission() }),
  methods: {
    /** `record` shows who has it. */
    async takeMemberCoupon({ coupon_id: id = '', is_receive: isReceived }: MemberCouponRow, record: Shown) {
      if (isSame(isReceived, 1)) return
      await this.receiving.send(() => takeCoupon(id, { is_member: 1 }), {
        done: ({ msg }) => msg ?? '',
        matter: { ...couponMatter(id), record },
      })
    },
  },
})
