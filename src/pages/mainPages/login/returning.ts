import type { RememberedPage } from '@/common/askLogin'
import { HOME } from '@/config/pageTable'
import { pages, relaunchPage, resumeHeld, type OpenPage } from '@/platform/pages'
import { writeRoute, type LoadOptions } from '@/platform/routes'
import { storage } from '@/platform/storage'

const ACCOUNT_CLOSING = 'pages/subPages/write/write'
const RELOAD_WAIT = 200

/** Pages may offer this to start again from options. */
interface Reloadable {
  pageLoad?: (options: LoadOptions) => void
}

const isAt = (page: OpenPage | undefined, { route, options }: RememberedPage) =>
  page?.route === route && JSON.stringify(page.options) === JSON.stringify(options)

const reload = (page: OpenPage, saved: LoadOptions) => {
  const isOpenedWithOptions = page.route !== HOME && Object.keys(page.options).length > 0
  const instance = page.instance as Reloadable | null
  instance?.pageLoad?.(isOpenedWithOptions ? page.options : saved)
}

/** After a login: the login page makes room for the page that asked for it. */
export const returnToAsker = (login: OpenPage) => {
  if (!login.isTop()) return
  const { route = '', options = {} } = storage.get<Partial<RememberedPage>>('currentPage') ?? {}
  // Nobody logs in to find the account half closed.
  if (route === ACCOUNT_CLOSING) return relaunchPage(writeRoute(HOME, options))
  if (!route) return login.below() ? login.back() : login.replace(HOME)
  const [bottom] = pages
  const isAsLeft = login.held?.isInUse && isAt(login.held, { route, options })
  if (!isAsLeft) {
    // What a visitor has typed there goes on in the page that opens now.
    login.held?.close()
    login.held = undefined
  }
  if (!isAsLeft || !resumeHeld()) login.replace(writeRoute(route, options))
  // Opened by a visitor, the page at the bottom still shows what a stranger sees.
  if (bottom !== login && !bottom.holder) setTimeout(() => reload(bottom, options), RELOAD_WAIT)
}
