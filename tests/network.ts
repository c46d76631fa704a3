import type { Page, Route } from 'playwright-core'
import type { Envelope } from '../sample/backend.ts'

const API = /\/web\/index\.php/

const pause = (wait: number) => new Promise((resolve) => setTimeout(resolve, wait).unref())
type Address = RegExp | ((url: URL) => boolean)

/**
 * Answers the next requests in a way of its own. The route stays afterwards: the browser may forget a request that
 * leaves while one is taken away.
 */
export const intercept = (page: Page, route: Address, act: (call: Route) => unknown, times = 1) => {
  let left = times
  return page.route(route, (call) => {
    left -= 1
    return left < 0 ? call.fallback() : act(call)
  })
}

/** The back end does what it is asked, and its answer gets lost. */
export const loseAnswer = (page: Page, route: Address, times = 1) =>
  intercept(page, route, (call) => call.fetch().then(() => call.abort()), times)

/** From now on the back end says what `change` makes of its records. */
export const reword = <Data>(page: Page, route: Address, change: (data: Data) => unknown) =>
  page.route(route, async (call) => {
    const response = await call.fetch()
    const answer = (await response.json()) as { data: Data }
    await call.fulfill({ response, json: { ...answer, data: change(answer.data) } })
  })

/** The person has looked at another app, and comes back. */
export const comeBack = (page: Page) =>
  page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))

/** The phone wakes up so many seconds later, and the back end's clock has gone on as well. */
export const sleep = async (page: Page, seconds: number) => {
  const answerLater = async (call: Route) => {
    const response = await call.fetch()
    const date = new Date(Date.now() + seconds * 1000).toUTCString()
    await call.fulfill({ response, headers: { ...response.headers(), date } })
  }
  // The page may have been closed meanwhile.
  await page.route(API, (call) => answerLater(call).catch(() => undefined))
  await page.evaluate((time) => {
    const real = Date.now
    Date.now = () => real() + time
    document.dispatchEvent(new Event('visibilitychange'))
  }, seconds * 1000)
}

/**
 * What can go wrong between the phone and the back end. Requests are held from the first trouble to the end of the
 * test, so that none hangs when a trouble ends.
 */
export const troubleOn = (page: Page) => {
  const answers = new Map<string, { status: number; body: string }>()
  let delay = 0
  let isCut = false
  let held: Promise<unknown> | undefined

  const pass = async (call: Route) => {
    if (isCut) {
      // No phone notices at once; what the person sees meanwhile is to be seen here too.
      await pause(100)
      return call.abort()
    }
    if (delay) await pause(delay)
    const route = new URL(call.request().url()).searchParams.get('s')?.replace(/^\/?api\//, '') ?? ''
    const answer = answers.get(route) ?? answers.get('*')
    return answer ? call.fulfill(answer) : call.continue()
  }
  const hold = async () => {
    // The page may have been left or closed meanwhile.
    held ??= page.route(API, (call) => pass(call).catch(() => undefined))
    await held
  }

  return {
    /** Every answer of the back end takes this many milliseconds longer. */
    slowDown: (milliseconds: number) => {
      delay = milliseconds
      return hold()
    },
    /** No request reaches the back end any more. */
    cutConnection: () => {
      isCut = true
      return hold()
    },
    /**
     * The back end's route, "*" for all of them, answers this: an envelope, or any text for an answer that makes no
     * sense.
     */
    answer: (route: string, body: Partial<Envelope> | string, status = 200) => {
      answers.set(route, { status, body: typeof body === 'string' ? body : JSON.stringify(body) })
      return hold()
    },
    /** Ends all of these. */
    mendConnection: async () => {
      delay = 0
      isCut = false
      answers.clear()
    },
  }
}
