import { defineComponent } from 'vue'
import { Arrivals } from '@/common/newest'
import type { Numeric, UserInfo } from '@/common/records'
import { accountFigures, userCard, type LayoutItem } from '@/components/page/layout'
import { fetchUserDetail, type UserDetail } from './api'

/** Who looks at the home page, and what his card in the layout says. */
export const userDetail = defineComponent({
  data: () => ({
    userInfo: {} as UserInfo,
    member_Info: {} as Record<string, unknown>,
    orderCount: {} as NonNullable<UserDetail['orderCount']>,
    details: new Arrivals(),
  }),
  methods: {
    async refreshUserDetail() {
      const isNewer = this.details.next()
      const detail = await fetchUserDetail().catch(() => undefined)
      if (!detail || !isNewer()) return
      this.userInfo = detail.userInfo ?? {}
      this.member_Info = detail.member_Info ?? {}
      this.orderCount = detail.orderCount ?? {}
    },
    userCardFor(names: LayoutItem['paramsxdata']) {
      if (!this.userInfo.user_id) return {}
      const figures = {
        余额: this.userInfo.balance,
        积分: this.userInfo.integral,
        订单: this.orderCount.send,
        优惠券: this.userInfo.coupon as Numeric | undefined,
        红包: this.orderCount.redEnvelopes,
      }
      return userCard(this.userInfo, this.member_Info, accountFigures(names, figures))
    },
  },
})
