import { LOGIN } from '@/config/pageTable'
import { replacePage, topPage } from '@/platform/pages'
import type { LoadOptions } from '@/platform/routes'
import { storage } from '@/platform/storage'
import { getUniacid, site } from './site'

/** Where a login leads back to. */
export interface RememberedPage {
  route: string
  options: LoadOptions
}

/** Sends the person to the login page and remembers the page that asked for it. */
export const doLogin = () => {
  const top = topPage()
  // A late refusal must not reload the form under the person's fingers.
  if (storage.get('isLogining') || top?.route === LOGIN) return
  storage.set('isLogining', true)
  if (top) storage.set('currentPage', { route: top.route, options: top.options } satisfies RememberedPage)
  replacePage(`${LOGIN}?i=${getUniacid()}&aid=${site.info.aid}`)
}

export const removeCurrentPage = () => {
  storage.remove('currentPage')
  storage.remove('isLogining')
}

/** Gives a test that fails once somebody has logged in or out: an answer on the way is then another user's. */
export const sameLogin = () => {
  const token = storage.get<string>('token') ?? ''
  return () => (storage.get<string>('token') ?? '') === token
}

/**
 * For a request that is about to leave: gives what to do when the back end asks for a login. Only the page that
 * asked gives way to the form, at once or when the person comes back to it, and only to somebody who has not logged
 * in since.
 */
export const loginForAsker = () => {
  const asker = topPage()
  const isSameLogin = sameLogin()
  const ask = () => {
    if (isSameLogin() && (!asker || asker.isTop())) doLogin()
  }
  return () => {
    if (!asker || asker.closed || asker.isTop()) return ask()
    const stop = asker.listen(null, [
      {
        show() {
          stop()
          // The way back to the page has to be gone first.
          setTimeout(ask)
        },
      },
    ])
  }
}
