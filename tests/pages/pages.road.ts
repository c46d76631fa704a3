import { fileURLToPath } from 'node:url'
import { beforeAll, expect, test } from 'vitest'
import { buildSite } from '../../scripts/buildSite.ts'
import { openApp, useSite, type Road } from '../browser.ts'

const HOME = 'pages/mainPages/index/index'
const GOODS = 'pages/subPages/goods/index/index'
const ORDERS = 'pages/mainPages/order/index'

beforeAll(async () => {
  const outDir = 'node_modules/.cache/pages-road'
  const replacement = fileURLToPath(new URL('./pageFiles.ts', import.meta.url))
  await buildSite(outDir, {
    mode: 'sample',
    resolve: { alias: [{ find: '@/config/pageFiles', replacement }] },
  })
  useSite(outDir)
})

const TOP = '.page-frame:not([inert])'

/** Types an address into the page on top and taps one of its buttons. */
const go = async ({ page, tap, arrive }: Road, way: 'push' | 'replace' | 'relaunch', url: string) => {
  await page.locator(TOP).getByPlaceholder('next').fill(url)
  await tap(way)
  await arrive(url.split('?')[0])
}

const typeAddress = ({ page }: Road, url: string) =>
  page.evaluate((hash) => {
    location.hash = hash
  }, `#/${url}`)

const options = async ({ page }: Road) =>
  JSON.parse(await page.locator(`${TOP} .options`).innerText()) as unknown

test('options arrive as written, also after a reload, a way back and a way forward', async () => {
  const road = await openApp()
  const written = `${GOODS}?title=客家 "围屋"+1&link=https%3A%2F%2Fx.cn%2F%3Fa%3D1%2526b&q=a?b=c&empty`
  const expected = {
    title: '客家 "围屋"+1',
    link: 'https%3A%2F%2Fx.cn%2F%3Fa%3D1%2526b',
    q: 'a?b=c',
    empty: '',
  }
  await go(road, 'push', written)
  expect(await options(road)).toEqual(expected)
  await road.page.reload()
  await road.arrive(GOODS)
  expect(await options(road)).toEqual(expected)
  await road.back()
  await road.arrive(HOME)
  await road.page.goForward()
  await road.arrive(GOODS)
  expect(await options(road)).toEqual(expected)
})

test('an address from outside opens alone, with the home page behind it', async () => {
  const road = await openApp(`${GOODS}?goods_id=12&name=杭州`)
  await road.see('shown 1, 1 open')
  expect(await options(road)).toEqual({ goods_id: '12', name: '杭州' })
  await road.back()
  await road.arrive(HOME)
  await road.tap('pop-up')
  await road.see('the pop-up')
  await road.back()
  await road.miss('the pop-up')

  await go(road, 'push', ORDERS)
  await typeAddress(road, `${GOODS}?goods_id=7`)
  await road.arrive(GOODS)
  await road.see('shown 1, 1 open')
  await road.tap('back')
  await road.arrive(HOME)
  await typeAddress(road, 'pages/no/such/page')
  await road.see('shown 1, 1 open')
  expect(await road.url()).toBe(HOME)
})

test('a page that comes back stands where it was left, and an action that comes late closes no other', async () => {
  const road = await openApp()
  await go(road, 'push', ORDERS)
  const left = await road.page.locator(`${TOP} .scroller`).evaluate((area) => (area.scrollTop = 900))
  await road.page.locator(TOP).getByPlaceholder('next').fill(`${GOODS}?goods_id=1`)
  await road.page.locator(TOP).evaluate((top) => {
    const buttons = [...top.querySelectorAll('button')]
    for (const name of ['leave later', 'push']) buttons.find((one) => one.textContent === name)?.click()
  })
  await road.arrive(GOODS)
  await go(road, 'push', `${GOODS}?goods_id=2`)
  await road.page.evaluate(() => dispatchEvent(new Event('late')))
  await road.see('shown 1, 4 open')
  await go(road, 'replace', `${GOODS}?goods_id=3`)
  await road.back()
  await road.see('shown 2, 3 open')
  expect(await options(road)).toEqual({ goods_id: '1' })
  await road.tap('back')
  await road.arrive(ORDERS)
  await road.see('shown 2, 2 open')
  expect(await road.page.locator(`${TOP} .scroller`).evaluate((area) => area.scrollTop)).toBe(left)
  await go(road, 'push', GOODS)
  await go(road, 'relaunch', ORDERS)
  await road.see('shown 1, 1 open')
})

test('the back key closes a pop-up before the page, and never a compulsory one', async () => {
  const road = await openApp()
  await go(road, 'push', GOODS)
  await road.tap('pop-up')
  await road.see('the pop-up')
  await road.back()
  await road.miss('the pop-up')
  await road.arrive(GOODS)
  await road.tap('compulsory')
  await road.see('the pop-up')
  await road.back()
  await road.back()
  await road.page.waitForTimeout(300)
  await road.see('the pop-up')
  await road.arrive(GOODS)
})

test('a press of the back key that comes before the browser has moved closes one page', async () => {
  const road = await openApp()
  await go(road, 'push', ORDERS)
  await go(road, 'push', 'pages/mainPages/user/setting')
  await go(road, 'push', GOODS)
  await road.tap('pop-up')
  await road.see('the pop-up')
  await road.page.evaluate(() => {
    history.back()
    history.back()
  })
  await road.arrive('pages/mainPages/user/setting')
  await road.back()
  await road.arrive(ORDERS)
})

test.each(['no-preference', 'reduce'] as const)(
  'a double tap on the way back closes one page (%s)',
  async (reducedMotion) => {
    const road = await openApp(HOME)
    await road.page.emulateMedia({ reducedMotion })
    await go(road, 'push', ORDERS)
    await go(road, 'push', 'pages/mainPages/user/setting')
    await road.page.waitForTimeout(400)
    for (let tap = 0; tap < 2; tap += 1) {
      await road.page.touchscreen.tap(20, 20)
      await road.page.waitForTimeout(100)
    }
    await road.page.waitForTimeout(500)
    await road.see('shown 2, 2 open')
  },
)

test('for a moment nothing can be tapped on a page that has just opened', async () => {
  const road = await openApp(HOME)
  await road.page.locator(TOP).getByPlaceholder('next').fill(ORDERS)
  const isFree = await road.page.evaluate(async (route) => {
    const find = (name: string, place = '') =>
      [...document.querySelectorAll(`${place} button`)].find((one) => one.textContent === name) as HTMLElement
    find('push').click()
    for (;;) {
      await new Promise(requestAnimationFrame)
      const button = find('pop-up', `[data-route="${route}"]`)
      const { x = innerWidth, y = 0 } = button?.getBoundingClientRect() ?? {}
      // The page slides in from the side.
      if (x < innerWidth) return document.elementFromPoint(x + 5, y + 5) === button
    }
  }, ORDERS)
  expect(isFree).toBe(false)
  await road.tap('pop-up')
  await road.see('the pop-up')
})

test('sixty open pages are left one by one with the back key', async () => {
  const road = await openApp()
  const open = (first: number, last: number) =>
    road.page.evaluate(
      async ([from, to, goods]) => {
        for (let id = Number(from); id <= Number(to); id += 1) {
          const top = document.querySelector('.page-frame:not([inert])')!
          const next = top.querySelector('input')!
          next.value = `${goods}?goods_id=${id}`
          next.dispatchEvent(new Event('input'))
          const push = [...top.querySelectorAll('button')].find((one) => one.textContent === 'push')
          push!.click()
          await new Promise((resolve) => setTimeout(resolve, 40))
        }
      },
      [first, last, GOODS] as const,
    )
  await open(2, 60)
  await road.see('60 open')
  await road.tap('back')
  await road.see('59 open')
  for (let depth = 58; depth > 0; depth -= 1) {
    await road.back()
    await road.see(`${depth} open`)
  }
  await road.arrive(HOME)
})
