import { defineComponent } from 'vue'
import { app } from '@/common/app'
import type { ServerLink } from '@/common/records'
import type { Answer } from '@/common/requests'

const REFUSED = '抱歉，非会员无法使用该功能，请先加入会员.'

/**
 * For blocks whose pictures may lead to services of the back end: these want a login, then a phone number, and
 * some of them a membership.
 */
export const memberGate = defineComponent({
  data: () => ({ memberPrompt: '', showsMemberPrompt: false }),
  methods: {
    /** Closed as long as the logged-in user has no phone number. */
    isGated(route: string): boolean {
      const { user_id, mobile } = this.mainMixin_userInfo
      return app.changeLinkStatus(route) && Boolean(user_id) && this.$util.isEmptyMobile(mobile)
    },
    follow(route: string, link: ServerLink | string | undefined) {
      if (app.changeLinkStatus(route) && !this.mainMixin_userInfo.user_id) return app.doLogin()
      this.navigationTo(link, (refusal: Answer) => {
        this.memberPrompt = refusal.msg || REFUSED
        this.showsMemberPrompt = true
      })
    },
  },
})
