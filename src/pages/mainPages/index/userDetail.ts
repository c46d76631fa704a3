import { defineComponent } from 'vue'
import { fetchUser } from '@/common/login'
import { Arrivals } from '@/common/newest'
import type { UserAnswer, UserInfo } from '@/common/records'
import { accountFigures, userCard, type LayoutItem } from '@/components/page/layout'

const askUser = async () => (await fetchUser()).data

/** Who looks at the home page, and what his card in the layout says. */
export const userDetail = defineComponent({
  data: () => ({
    userInfo: {} as UserInfo,
    member_Info: {} as Record<string, unknown>,
    orderCount: {} as NonNullable<UserAnswer['orderCount']>,
    details: new Arrivals(),
  }),
  methods: {
    async refreshUserDetail(asked: Promise<UserAnswer | null | undefined> = askUser()) {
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
