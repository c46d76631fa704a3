import { showToast } from './dialogs'
import { alivePages } from './pages'

/**
 * A server that has got a new build holds no code of the old one: what the open app has yet to fetch is gone. The
 * app then starts again at the same address, with the new code.
 */
const MARK = 'tovalen.startedAgainFor'

const readMark = () => {
  try {
    const mark = sessionStorage.getItem(MARK)
    sessionStorage.removeItem(MARK)
    return mark
  } catch {
    return null
  }
}

/** What could not be fetched when the app was started again, this very time. */
let startedFor = readMark()

/** The start page as the server has it now. */
const readStartPage = async () => {
  const answer = await fetch(location.pathname, { cache: 'no-store' })
  if (!answer.ok) throw new Error(`start:fail ${answer.status}`)
  return answer.text()
}

const ownScript = () => document.querySelector('script[type=module][src]')?.getAttribute('src')

const hasNewBuild = async () => {
  const script = ownScript()
  const startPage = await readStartPage().catch(() => undefined)
  return Boolean(script && startPage && !startPage.includes(script))
}

/** False when there is no use in it: without a connection, or just after it has been tried. */
export const startAgain = async (lost: string) => {
  const isTried = startedFor === lost
  startedFor = null
  if (isTried) return false
  try {
    await readStartPage()
    sessionStorage.setItem(MARK, lost)
  } catch {
    return false
  }
  location.reload()
  return true
}

/** A start would cost what people have typed or chosen: they decide themselves. */
const wouldCost = () => alivePages().some((page) => page.isFilledIn())

/** For a page whose code can't be fetched. */
export const renewFor = async (route: string): Promise<'starting' | 'renewed' | 'failed'> => {
  if (wouldCost()) return (await hasNewBuild()) ? 'renewed' : 'failed'
  return (await startAgain(route)) ? 'starting' : 'failed'
}

/** For code that an open page fetches when a person taps something. A lost connection is no reason for a start. */
export const startAgainForNewBuild = async () => {
  if (!(await hasNewBuild())) return
  if (wouldCost()) showToast('应用已更新，重新打开后才能使用此功能')
  else await startAgain(ownScript() ?? '')
}
