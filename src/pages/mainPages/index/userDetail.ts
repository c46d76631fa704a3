import { defineComponent } from 'vue'
import { Arrivals } from '@/common/newest'
import type { UserInfo } from '@/common/records'
import { accountFigures, userCard, type LayoutItem, type UserDetail } from '@/components/page/layout'
import { fetchUserDetail } from './api'

/** Who looks at the home page, and what his card in the layout says. */
export const userDetail = defineComponent({
  data: () => ({
    userInfo: {} as UserInfo,
    member_Info: {} as Record<string, unknown>,
    orderCount: {} as NonNullable<UserDetail['orderCount']>,
    details: new Arrivals(),
  }),
  methods: {
    async refreshUserDetail(asked: Promise<UserDetail | null | undefined> = fetchUserDetail()) {
      const isNewer = this.details.next()
      const detail = await asked.catch(() => undefined)
      if (!detail || !isNewer()) return
      this.userInfo = detail.userInfo ?? {}
      this.member_Info = detail.member_Info ?? {}
      this.orderCount = detail.orderCount ?? {}
    },
    userCardFor(names: LayoutItem['paramsxdata']) {
      if (!this.userInfo.user_id) return {}
      const { userInfo, orderCount } = this
      return userCard(userInfo, this.member_Info, accountFigures(names, { userInfo, orderCount }))
    },
  },
})
