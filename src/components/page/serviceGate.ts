import { reactive } from 'vue'
import { app } from '@/common/app'
import { openLink } from '@/common/navigation'
import type { ServerLink } from '@/common/records'
import { isEmptyMobile } from '@/common/util'
import { store } from '@/store'

const REFUSED = '抱歉，非会员无法使用该功能，请先加入会员.'

/**
 * For blocks whose pictures may lead to services of the back end: these want a login, then a phone number, and
 * some of them a membership.
 */
export class ServiceGate {
  /** What `MemberPrompt` says, and whether it does. */
  text = ''
  isShown = false

  /** Closed as long as the logged-in user has no phone number. */
  isClosed(route: string) {
    const { user_id, mobile } = store.state.userInfo ?? {}
    return app.changeLinkStatus(route) && Boolean(user_id) && isEmptyMobile(mobile)
  }

  follow(route: string, link: ServerLink | string | undefined) {
    if (app.changeLinkStatus(route) && !store.state.userInfo?.user_id) return app.doLogin()
    openLink(link, (refusal) => {
      this.text = refusal.msg || REFUSED
      this.isShown = true
    })
  }
}

export const serviceGate = () => reactive(new ServiceGate()) as ServiceGate
