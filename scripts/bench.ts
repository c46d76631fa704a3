/*
 * Builds the app and the bare page, serves both with the same sample middleware and prints how
 * their costs compare. `measureOnce` opens a site as a slow phone would, reads script size and
 * frame times and taps through to the next page. The two sites take turns, and their medians are
 * compared. A second browser then measures the memory that the app keeps after many visits to a
 * page. `Site` holds what differs between the two, so the measuring code is shared.
 */
import vue from '@vitejs/plugin-vue'
import type { Browser, Page } from 'playwright-core'
import { sampleMiddleware } from '../sample/server.ts'
import { buildSite } from './buildSite.ts'
import { openBrowser } from './openBrowser.ts'
import { serve } from './serve.ts'
import { installBrowser, root } from './setup.js'

/** `npm run bench`: how much the app costs a phone, beside a bare Vue page that is served the same way. */
const RUNS = 7
/**
 * `tapNext` finds the goods by this text, so it must match what the sample shop shows.
 */
const GOODS = '片儿川面 + 卤蛋 单人午餐'

interface Site {
  address: string
  /** What stands on the screen when the first page shows, and when the next one does. */
  first: string
  /** What comes from the back end below it. */
  blocks: string
  next: string
  tapNext(page: Page): Promise<void>
}

/**
 * `script` is in kB of 1000 bytes, the times are in milliseconds.
 */
interface Cost {
  script: number
  firstPage: number
  blocks: number
  nextPage: number
}

/**
 * Sorts in place, so it needs an array of its own, as `compare` makes. Of seven values it takes
 * index 3.
 */
const median = (values: number[]) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)]

declare global {
  interface Window {
    /** The time of the first frame that shows an element. */
    frameOf(selector: string): Promise<number>
    shown: Promise<number>
    filled: Promise<number>
  }
}

/** Runs in the page before anything else. */
const watch = ({ first, blocks }: Pick<Site, 'first' | 'blocks'>) => {
  window.frameOf = (selector) =>
    new Promise((resolve) => {
      const look = () => {
        // Once the element is found, one more frame is awaited and its timestamp taken. That is on
        // the same clock as `performance.now()`, which the tap is measured with.
        if (document.querySelector(selector)) requestAnimationFrame((time) => resolve(time))
        else requestAnimationFrame(look)
      }
      look()
    })
  window.shown = window.frameOf(first)
  window.filled = window.frameOf(blocks)
}

/** A phone of the middle class on a mobile network. */
const openOnPhone = async (browser: Browser, { address, first, blocks }: Site) => {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    reducedMotion: 'reduce',
  })
  const page = await context.newPage()
  const phone = await context.newCDPSession(page)
  await phone.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  // Throughput is in bytes per second: 10 Mbit/s down and 5 Mbit/s up.
  await phone.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 40,
    downloadThroughput: 1_250_000,
    uploadThroughput: 625_000,
  })
  // Must come before `goto`, as it affects only documents that open later. The function travels as
  // text, so it can use its argument and the page's globals but nothing from this module.
  await page.addInitScript(watch, { first, blocks })
  await page.goto(address)
  return { page, phone, close: () => context.close() }
}

const measureOnce = async (browser: Browser, site: Site): Promise<Cost> => {
  const { page, close } = await openOnPhone(browser, site)
  const firstPage = await page.evaluate(() => window.shown)
  // Counts scripts that had fully arrived by the first frame, at their compressed size; later ones
  // didn't hold it up.
  const script = await page.evaluate(
    (shown) =>
      (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
        .filter(({ name, responseEnd }) => name.endsWith('.js') && responseEnd <= shown)
        .reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0),
    firstPage,
  )
  const blocks = await page.evaluate(() => window.filled)
  await page.waitForLoadState('networkidle')
  // Not awaited here: the listener has to be in place before the tap, and the promise settles only
  // after it.
  const nextPage = page.evaluate((next) => {
    let tapped = 0
    // The last tap counts: the first may close what lies over the page.
    addEventListener('click', () => (tapped = performance.now()), { capture: true })
    return window.frameOf(next).then((time) => time - tapped)
  }, site.next)
  await site.tapNext(page)
  const cost = { script: script / 1000, firstPage, blocks, nextPage: await nextPage }
  await close()
  return cost
}

/** Megabytes that stay after the goods page has been opened and closed so many times. */
const measureMemory = async (browser: Browser, site: Site, times: number[]) => {
  const { page, phone, close } = await openOnPhone(browser, site)
  await phone.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  await site.tapNext(page)
  const next = page.locator(site.next).first()
  // Filled in the order of the rounds, not of `times`, so callers that take the results apart must
  // list the counts rising.
  const result: number[] = []
  // Each round starts and ends with the way into the goods page; the heap is read in between, when
  // the page has left the document.
  for (let count = 1; count <= Math.max(...times); count += 1) {
    await next.waitFor()
    await page.evaluate(() => history.back())
    await next.waitFor({ state: 'detached' })
    if (times.includes(count)) {
      // Gives pending work a second to finish; the collection then leaves only what is still
      // referenced.
      await page.waitForTimeout(1000)
      await phone.send('HeapProfiler.collectGarbage')
      result.push((await phone.send('Runtime.getHeapUsage')).usedSize / 1e6)
    }
    await page.evaluate(() => history.forward())
  }
  await close()
  return result
}

const buildSites = async () => {
  const cache = `${root}node_modules/.cache/bench`
  await buildSite(`${cache}/app`, { root, mode: 'sample' })
  // No config file is read, so the Vue plugin has to be given here.
  await buildSite(`${cache}/bare`, { root: `${root}scripts/barePage`, configFile: false, plugins: [vue()] })
  return [await serve(`${cache}/app`, sampleMiddleware()), await serve(`${cache}/bare`, sampleMiddleware())]
}

installBrowser()
const [appServer, bareServer] = await buildSites()
const browser = await openBrowser()
const app: Site = {
  address: appServer.address,
  first: '[data-route] .scroller > :not(.pull-down)',
  blocks: '.diy-page .block img',
  next: '[data-route="pages/subPages/goods/index/index"] .scroller > :not(.pull-down)',
  async tapNext(page) {
    await page.getByRole('button', { name: '关闭' }).tap()
    await page.getByText(GOODS).first().tap()
  },
}
const bare: Site = {
  address: bareServer.address,
  first: '.first',
  blocks: '.block img',
  next: '.next',
  tapNext: (page) => page.tap('button'),
}

const costs: Record<'app' | 'bare', Cost[]> = { app: [], bare: [] }
// Taking turns spreads a slow spell of the machine over both sites.
for (let run = 0; run < RUNS; run += 1) {
  costs.app.push(await measureOnce(browser, app))
  costs.bare.push(await measureOnce(browser, bare))
}
await browser.close()
// Compiled code would grow for a while.
const interpreting = await openBrowser(['--js-flags=--jitless'])
const [after20, after200] = await measureMemory(interpreting, app, [20, 200])
await interpreting.close()
appServer.close()
bareServer.close()

const line = (what: string, unit: string, own: number, other: number, aim: string) => {
  const numbers = [own.toFixed(1), other.toFixed(1), (own / other).toFixed(2)]
  console.log(
    `${what.padEnd(38)}${numbers.map((text) => text.padStart(9)).join('')}   ${unit.padEnd(4)} ${aim}`,
  )
}
/**
 * Each median is taken by itself, so the rows may stem from different runs.
 */
const compare = (what: string, unit: string, key: keyof Cost, aim = '') =>
  line(
    what,
    unit,
    median(costs.app.map((cost) => cost[key])),
    median(costs.bare.map((cost) => cost[key])),
    aim,
  )

console.log(`\n${' '.repeat(38)}      app     bare    ratio`)
compare('script before the first page', 'kB', 'script', 'at most 100 kB')
compare('time to the first page', 'ms', 'firstPage', 'ratio at most 1.5')
compare("time to the home page's blocks", 'ms', 'blocks', 'ratio at most 1.5')
compare('tap to the first frame of the next', 'ms', 'nextPage')
console.log(`\n${' '.repeat(38)}  200 times 20 times ratio`)
// Here the ratio sets 200 visits against 20, so a value near 1 means that nothing piles up.
line('memory after opening and closing a page', 'MB', after200, after20, 'no growth')
