import { shallowRef } from 'vue'
import { LOGIN } from '@/config/pageTable'
import { replacePage, topPage } from '@/platform/pages'
import type { LoadOptions } from '@/platform/routes'
import { storage } from '@/platform/storage'
import { outcomeOf } from './lostConnection'
import { getUniacid, site } from './site'

/** Where a login leads back to. */
export interface RememberedPage {
  route: string
  options: LoadOptions
}

/**
 * `isInUse`: the page comes back as it was left, if the same person does. What a visitor was looking at waits as well, for
 * the case that he would rather not log in: he has tapped there, so it can be seen without.
 */
const openLogin = (isInUse = false) => {
  const top = topPage()
  // A late refusal must not reload the form under the person's fingers.
  if (storage.get('isLogining') || top?.route === LOGIN) return
  // Only a tap of his own asks him again.
  if (top?.hasDeclined && !top.isTapped) return
  storage.set('isLogining', true)
  if (top) storage.set('currentPage', { route: top.route, options: top.options } satisfies RememberedPage)
  const holds = (isInUse || top?.isTapped) && !top?.isForeign()
  replacePage(`${LOGIN}?i=${getUniacid()}&aid=${site.info.aid}`, undefined, { holds })
  // A page that closes does this, one that waits doesn't.
  storage.remove('isLogining')
}

/** Sends the person to the login page and remembers the page that asked for it. */
export const doLogin = () => openLogin(topPage()?.isInUse)

export const removeCurrentPage = () => {
  storage.remove('currentPage')
  storage.remove('isLogining')
}

/** Whoever logs in again may get the same token. */
let logins = 0

export const countLogin = () => {
  logins += 1
}

const currentLogin = () => `${logins} ${storage.get<string>('token') ?? ''}`

/** What the back end has said last of a login: whether it knows whose it is. */
const heard = shallowRef({ login: '', isKnown: false })

export const hearLogin = (isKnown: boolean) => {
  heard.value = { login: currentLogin(), isKnown }
}

/** Nothing until the back end has spoken of the login that the phone holds now. */
export const isLoginKnown = () => {
  const { login, isKnown } = heard.value
  return login === currentLogin() ? isKnown : undefined
}

/** Gives a test that fails once somebody has logged in or out: an answer on the way is then another user's. */
export const sameLogin = () => {
  const login = currentLogin()
  return () => currentLogin() === login
}

/**
 * For a request that is about to leave: gives what to do when the back end asks for a login. Only the page that
 * asked gives way to the form, at once or when the person comes back to it, and only to somebody who has not logged
 * in since.
 */
export const loginForAsker = () => {
  const asker = topPage()
  // What a page asks for as it opens it would miss afterwards.
  const isInUse = asker?.isInUse
  const isSameLogin = sameLogin()
  const ask = () => {
    if (isSameLogin() && (!asker || asker.isTop())) openLogin(isInUse)
  }
  return () => {
    if (isSameLogin()) hearLogin(false)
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

/** For what a page can't do without: a visitor whom the back end refuses it is asked to log in. */
export const needed = async <Value>(ask: () => Promise<Value>) => {
  const askForLogin = loginForAsker()
  try {
    return await ask()
  } catch (failure) {
    if (outcomeOf(failure) === 'login') askForLogin()
    throw failure
  }
}
