import { expect, test } from 'vitest'
import { openBargain } from '../sample/records/bargains.ts'
import { chainVisits } from '../sample/themes/merchants.ts'
import { member, openApp, shop, type Road } from './browser.ts'

const HOME = 'pages/subPages/store/index'
const RANKING = 'pages/subPages/goodshop/goodshop'
const DIRECTORY = 'pages/subPages/shopDetail/goodShop'
const STORE = 'pages/subPages/shopDetail/shopDetail'

/** Answers of this route, which a parameter may narrow, come after those to later taps. */
const delay = ({ page }: Road, route: string, body = '') => {
  const isMeant = (url: URL) => decodeURIComponent(url.href).includes(route)
  return page.route(isMeant, async (call) => {
    if (!(call.request().postData() ?? '').includes(body)) return call.fallback()
    await new Promise((resolve) => setTimeout(resolve, 1500))
    await call.continue().catch(() => undefined)
  })
}

const stored = ({ page }: Road, key: string) =>
  page.evaluate((name) => localStorage.getItem(`tovalen.${name}`), key)

const scrollDown = ({ page }: Road) =>
  page
    .locator('.scroller')
    .last()
    .evaluate((area) => area.scrollTo(0, 1e6))

test('quick taps between kinds of shop leave the last one; a visitor opens its store without an account', async () => {
  const road = await openApp(RANKING)
  const { page, tap, see, arrive, url } = road
  await see('青禾小馆 武林店')
  await delay(road, 'Business/storeInfo', 'sort_id=2&')
  await tap('咖啡茶饮')
  await tap('鲜花')
  await see('南风花集 工作室')
  await page.waitForTimeout(1800)
  expect(await page.locator('.store-card').count()).toBe(1)
  await tap('杭帮菜')
  await tap('筛选')
  await tap('价格由高到低')
  await expect.poll(() => page.locator('.store-card').first().innerText()).toContain('西溪店')
  await tap('青禾小馆 武林店')
  await arrive(STORE)
  expect(await url()).toContain('store_id=301&bus_id=1')
})

test('an operator without a ranking has the directory in its place; its tabs never mix', async () => {
  const road = await openApp('pages/mainPages/index/index')
  const { page, tap, see, miss, arrive, back, answer } = road
  await answer('setting/index', { code: 1, data: {} })
  await page.evaluate((route) => (location.hash = `#/${route}`), RANKING)
  await arrive(DIRECTORY)
  await see('木子造型·银泰店')
  await delay(road, 'Business/businessList')
  await tap('推荐')
  await tap('附近')
  await see('木子造型·银泰店')
  await page.waitForTimeout(1800)
  await miss('山里人家')
  await scrollDown(road)
  await see('净到家·服务中心')
  await page.getByRole('button', { name: '进店' }).first().tap()
  await arrive(HOME)
  await back()
  await arrive(DIRECTORY)
})

test('a visit for a bargain earns its reward, the next one none; goods, cards and stores of a merchant', async () => {
  const listing = shop.goods.find(({ more }) => more.bargain_data)!
  const { id } = openBargain(shop, listing, member)
  const road = await openApp('pages/mainPages/search/index', { user: member })
  const { page, tap, see, arrive, back } = road
  let isLost = false
  await page.route(/getBusinessGoodsLists/, (call) => {
    const asked = new URLSearchParams(call.request().postData() ?? '')
    if (isLost || asked.get('page') !== '2' || asked.get('list_rows') !== '16') return call.continue()
    isLost = true
    return call.abort()
  })
  await page.evaluate((hash) => (location.hash = hash), `#/${HOME}?bus_id=1&group_id=${id}`)
  await see('片儿川面 + 卤蛋 单人午餐')
  expect(await stored(road, 'bargainvisit')).toBe(`"1.50|${id}"`)

  // The lost page comes at the next end of the list, or at a tap on the line that tells of it.
  const retry = page.getByText('没有加载出来，点此重试')
  await expect
    .poll(
      async () => {
        await scrollDown(road)
        if (await retry.count()) await retry.tap({ timeout: 1000 }).catch(() => undefined)
        return page.getByText('没有更多了').count()
      },
      { timeout: 10_000 },
    )
    .toBeGreaterThan(0)
  expect(isLost).toBe(true)
  const sold = shop.goods.filter(({ goods }) => goods.bus_id === 1 && goods.goods_status === 10)
  expect(await page.getByText('去购买').count()).toBe(sold.length)

  await tap('立省 10 元以上')
  await see('东坡肉、龙井虾仁双人餐')
  expect(await page.getByText('片儿川面 + 卤蛋 单人午餐').count()).toBe(0)
  await tap('店铺卡片')
  await see('青禾寻味卡')
  await tap('查看更多店铺')
  await arrive('pages/subPages/store/list')
  await back()
  await arrive(HOME)
  await see('青禾寻味卡')

  await page.evaluate((route) => (location.hash = `#/${route}?bus_id=2`), HOME)
  await see('山茶与海')
  await expect.poll(() => stored(road, 'bargainvisit')).toBeNull()
})

test('the chain shows all of its stores; a film counts once for each visit', async () => {
  const road = await openApp('pages/subPages/store/listOnly')
  const { page, tap, see, arrive } = road
  await see('Quenmar 朝晖店')
  await scrollDown(road)
  await see('Quenmar 仓前店')
  await scrollDown(road)
  await see('没有更多了')
  expect(await page.getByText('立即导航').count()).toBe(25)
  await tap('Quenmar 临平店')
  await arrive('pages/subPages/store/storeDeatil')
  await see('Quenmar 临平店简介')
  const play = (film: number) =>
    page
      .locator('video')
      .nth(film)
      .evaluate(async (video: HTMLVideoElement) => {
        await video.play().catch(() => undefined)
        video.pause()
      })
  for (const film of [0, 0, 1]) await play(film)
  await expect.poll(() => chainVisits(shop)).toEqual(['7250', '7251'])
})

test('the mall hands what it was opened with to its search', async () => {
  const { tap, arrive, url } = await openApp('pages/subPages/category/onlineStore?referee_id=5')
  await tap('商品名称')
  await arrive('pages/subPages/category/listOnly')
  expect(await url()).toBe('pages/subPages/category/listOnly?referee_id=5&transport_type=20')
})
