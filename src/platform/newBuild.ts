import { showToast } from './dialogs'
import { alivePages } from './pages'

/**
 * After a new build the server no longer has the files of the old one, which an open app may still need: it fetches a
 * page's code when the page first opens. The app is then started again at the same address, with the new build.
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

/** Why the app was started again just now: the file that could not be fetched. */
let startedFor = readMark()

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

/** False if it can't help: there is no connection, or it has just been tried for the same file. */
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

/** People would lose what they have typed or chosen. */
const wouldCost = () => alivePages().some((page) => page.isFilledIn())

/** For a page whose code can't be fetched. "renewed": there is a new build, but a start would cost too much. */
export const renewFor = async (route: string): Promise<'starting' | 'renewed' | 'failed'> => {
  if (wouldCost()) return (await hasNewBuild()) ? 'renewed' : 'failed'
  return (await startAgain(route)) ? 'starting' : 'failed'
}

/** For code that an open page fetches after a tap. */
export const startAgainForNewBuild = async () => {
  if (!(await hasNewBuild())) return
  if (wouldCost()) showToast('应用已更新，重新打开后才能使用此功能')
  else await startAgain(ownScript() ?? '')
}
