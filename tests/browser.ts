import type { Browser, Page } from 'playwright-core'
import { afterAll, beforeAll, expect, inject, onTestFinished, vi } from 'vitest'
import { createBackend } from '../sample/backend.ts'
import type { User } from '../sample/records/user.ts'
import { sampleMiddleware } from '../sample/server.ts'
import { createShop } from '../sample/shop.ts'
import { openBrowser } from '../scripts/openBrowser.ts'
import { serve } from '../scripts/serve.ts'
import { troubleOn } from './network.ts'

/** What the sample back end of this test file remembers: read it, or arrange it before the app opens. */
export const shop = createShop()
/** Somebody who has an account. */
export const member = shop.users[0]

const backend = createBackend(shop)

let site = inject('site')
let server: Awaited<ReturnType<typeof serve>> | undefined
let browser: Browser

/** Runs before the app, which then takes the browser for an Android phone. */
export const PLAYED_PHONE = `window.CapacitorCustomPlatform = { name: 'android', plugins: {} }
  window.Capacitor = { isNativePlatform: () => true, getPlatform: () => 'android' }`

/** For tests that bring an app with pages of their own. */
export const useSite = (folder: string) => {
  site = folder
}

/** For tests that serve the app in their own way; its address ends in "/". */
export const useServer = (own: typeof server) => {
  server = own
}

beforeAll(async () => {
  browser = await openBrowser()
})

afterAll(async () => {
  await browser?.close()
  server?.close()
})

/** What the phone remembers of a login. */
const rememberedLogin = (user: User) => {
  const token = `road-${user.user_id}`
  shop.tokens.set(token, user)
  const { userInfo } = backend('user.index/detail', { params: { token } }).data as { userInfo: User }
  return { token, userInfo, user_id: user.user_id }
}

const HOME = 'Asia/Shanghai'
/**
 * The phone of the last test, with a new page: a new phone costs more time than most tests, and an emptied page may still
 * be on its way back through the history of the one before.
 */
let spare: Page | undefined

const newPhone = async (baseURL: string, timezoneId: string) => {
  const context = await browser.newContext({
    baseURL,
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
    timezoneId,
    reducedMotion: 'reduce',
  })
  context.setDefaultTimeout(15_000)
  return context.newPage()
}

interface Start {
  /** Who is logged in; nobody when left out. */
  user?: User
  /** Further records that the phone remembers. */
  stored?: Record<string, unknown>
  /** Where the phone is. */
  timezoneId?: string
  /** Makes an installed app of it, whose terms have been agreed to: a script such as `PLAYED_PHONE`. */
  phone?: string
}

/**
 * Opens the app on a phone of its own. The test fails when an error goes uncaught in the page; a picture of the
 * failure is left in `tests/shots`.
 */
export const openApp = async (
  url = '',
  { user, stored, timezoneId = HOME, phone: script = '' }: Start = {},
) => {
  server ??= await serve(site, sampleMiddleware(backend))
  const { address } = server
  const records = { ...(user && rememberedLogin(user)), ...stored, ...(script && { privacyConsent: true }) }
  const shelf = script ? 'CapacitorStorage' : 'tovalen'
  const remembered = Object.entries(records).map(([name, value]) => [
    `${shelf}.${name}`,
    JSON.stringify(value),
  ])
  const isCommon = !script && timezoneId === HOME
  const page = (isCommon && spare) || (await newPhone(address, timezoneId))
  if (page === spare) spare = undefined
  const context = page.context()
  // A test may have several phones.
  const phone = browser.contexts().length
  const remembering = await page.addInitScript((entries) => {
    localStorage.clear()
    sessionStorage.clear()
    for (const [name, value] of entries) localStorage.setItem(name, value)
  }, remembered)
  if (script) await page.addInitScript({ content: script })
  // What can't be taken from a phone again.
  const lasting = [vi.spyOn(page.clock, 'install'), vi.spyOn(page.clock, 'setSystemTime')]
  const errors: string[] = []
  page.on('pageerror', (error) => errors.push(error.stack ?? String(error)))
  page.on('console', (message) => {
    const isNetwork = message.text().startsWith('Failed to load resource')
    if (message.type() === 'error' && !isNetwork) errors.push(message.text())
  })
  onTestFinished(async ({ task }) => {
    if (task.result?.state === 'fail') {
      const name = [task.name, ...(phone > 1 ? [`phone ${phone}`] : [])].join(' ')
      await page.screenshot({ path: `tests/shots/${name.replace(/[^\p{L}\d]+/gu, '-')}.png` })
    }
    // What is still being answered no longer matters.
    await Promise.all(context.pages().map((one) => one.unrouteAll({ behavior: 'ignoreErrors' })))
    const isChanged = lasting.some((change) => change.mock.calls.length)
    for (const change of lasting) change.mockRestore()
    if (isCommon && !isChanged && !spare && task.result?.state !== 'fail' && context.pages().length === 1) {
      await context.clearPermissions()
      spare = await context.newPage()
      await page.close()
    } else await context.close()
    expect(errors, 'uncaught errors in the page').toEqual([])
  })
  await page.goto(url && `#/${url}`)
  await remembering.dispose()
  return road(page, errors)
}

/** A finger that pushes upwards what it touches. */
export const swipeUp = async (page: Page, x: number, y: number) => {
  const finger = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', at?: number) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: at ? [{ x, y: at }] : [] })
  await touch('touchStart', y)
  for (let way = 40; way <= 240; way += 40) await touch('touchMove', y - way)
  await touch('touchEnd')
  await finger.detach()
}

const road = (page: Page, errors: string[]) => {
  /** What the person sees on the page on top and over it. */
  const visible = (text: string | RegExp, exact = false) =>
    page.getByText(text, { exact }).and(page.locator(':not([inert] *)')).filter({ visible: true })
  return {
    page,
    /** Clear it where a test expects errors. */
    errors,
    /** Waits until the text stands on the screen. */
    see: (text: string | RegExp) => visible(text).first().waitFor(),
    /** Waits until the text has gone. */
    miss: (text: string | RegExp) => expect.poll(() => visible(text).count(), { timeout: 15_000 }).toBe(0),
    /** Taps what bears exactly this text: a button rather than other words, and never the page's title. */
    async tap(text: string) {
      // A popup that is just closing can still be seen.
      const words = visible(text, true).and(page.locator(':not(h1, [aria-hidden="true"] *)'))
      await words.first().waitFor()
      const buttons = words.and(page.locator('button, button *, [role="button"], [role="button"] *'))
      await ((await buttons.count()) ? buttons : words).first().tap()
    },
    /** Ticks the whole cart. Whoever taps before the tab bar is there taps what comes in its place. */
    async tickCart() {
      await page.locator('.tab-bar').last().waitFor()
      await page.getByRole('checkbox', { name: '全选' }).last().tap()
    },
    /** Waits until the page of this route is on top and takes taps. */
    async arrive(route: string) {
      const arrived = page.locator(`[data-route="${route}"]:not([inert])`)
      await arrived.waitFor()
      await arrived.locator('> .settling').waitFor({ state: 'hidden' })
    },
    /** The open page's route and options as its opener wrote them. */
    async url() {
      // The browser's history follows the open page with a short delay.
      const read = await page.waitForFunction(() => {
        const { url = '' } = (history.state ?? {}) as { url?: string }
        const top = document.querySelector<HTMLElement>('.page-frame:not([inert])')
        return url.split('?')[0] === top?.dataset.route && url
      })
      return read.jsonValue()
    },
    /** On the login page, which then makes room for the page that asked for it. */
    async logIn({ mobile, password }: Pick<User, 'mobile' | 'password'>) {
      await page.locator('input[name=mobile]').fill(mobile)
      await page.locator('input[name=password]').fill(password)
      await page.getByRole('button', { name: '登录', exact: true }).last().tap()
    },
    /** What a browser's translator does: it puts an element of its own in the place of every text. */
    translate: () =>
      page.evaluate(() => {
        const texts: Text[] = []
        const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)
        while (walker.nextNode()) texts.push(walker.currentNode as Text)
        for (const text of texts) {
          if (!text.data.trim() || text.parentElement?.closest('[translate="no"]')) continue
          const shown = document.createElement('font')
          shown.textContent = text.data
          text.replaceWith(shown)
        }
      }),
    /** The back key. */
    back: () => page.evaluate(() => history.back()),
    ...troubleOn(page),
  }
}

export type Road = ReturnType<typeof road>
