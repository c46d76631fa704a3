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

/**
 * For code that an open page fetches when a person taps something. A start would cost what he has typed, so a lost
 * connection is no reason for it.
 */
export const startAgainForNewBuild = async () => {
  const script = document.querySelector('script[type=module][src]')?.getAttribute('src')
  const startPage = await readStartPage().catch(() => undefined)
  if (script && startPage && !startPage.includes(script)) await startAgain(script)
}
