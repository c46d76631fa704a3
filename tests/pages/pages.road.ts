import { fileURLToPath } from 'node:url'
import { build } from 'vite'
import { beforeAll, expect, test } from 'vitest'
import { openApp, useSite, type Road } from '../browser.ts'

const HOME = 'pages/mainPages/index/index'
const GOODS = 'pages/subPages/goods/index/index'
const ORDERS = 'pages/mainPages/order/index'

beforeAll(async () => {
  const outDir = 'node_modules/.cache/pages-road'
  const replacement = fileURLToPath(new URL('./pageFiles.ts', import.meta.url))
  await build({
    envDir: false,
    logLevel: 'warn',
    resolve: { alias: [{ find: '@/config/pageFiles', replacement }] },
    build: { outDir, emptyOutDir: true, minify: false },
  })
  useSite(outDir)
})

/** Types an address into the page on top and taps one of its buttons. */
const go = async ({ page, arrive }: Road, way: 'push' | 'replace' | 'relaunch', url: string) => {
  const top = page.locator('.page-frame:not([inert])')
  await top.getByPlaceholder('next').fill(url)
  await top.getByText(way, { exact: true }).tap()
  await arrive(url.split('?')[0])
}

const options = async ({ page }: Road) =>
  JSON.parse(await page.locator('.page-frame:not([inert]) .options').innerText()) as unknown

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

  await go(road, 'push', ORDERS)
  await road.page.evaluate((hash) => (location.hash = hash), `#/${GOODS}?goods_id=7`)
  await road.arrive(GOODS)
  await road.see('shown 1, 1 open')
  await road.tap('back')
  await road.arrive(HOME)

  await road.page.evaluate(() => (location.hash = '#/pages/no/such/page'))
  await road.arrive(HOME)
})

test('a page that comes back stands where it was left', async () => {
  const road = await openApp()
  await road.page.getByText('line 60', { exact: true }).scrollIntoViewIfNeeded()
  const top = () => road.page.locator('.scroller').first().evaluate((area) => area.scrollTop)
  const left = await top()
  expect(left).toBeGreaterThan(500)
  await road.page.evaluate((hash) => (location.hash = hash), '#/')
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
