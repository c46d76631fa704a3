import { expect, test } from 'vitest'
import { member, openApp, shop, type Road } from './browser.ts'
import { loseAnswer } from './network.ts'

const CATEGORIES = 'pages/subPages/category/index'
const SECOND = 'pages/subPages/category/second'
const SEARCH = 'pages/subPages/category/list'

const namesIn = (category: string) =>
  shop.goods
    .filter(({ goods }) =>
      goods.goods_category?.some(({ category_id: id }) => String(id).startsWith(category)),
    )
    .map(({ goods }) => goods.goods_name)

const shownNames = ({ page }: Road) => page.locator('.goods-card h3').allTextContents()

test('from category to category on a slow line, goods never stand under another one', async () => {
  const road = await openApp(CATEGORIES)
  const { page, see, tap, slowDown, cutConnection, mendConnection } = road
  await see('片儿川面')
  await page.route(/category_id=2&/, async (call) => {
    await new Promise((resolve) => setTimeout(resolve, 1500))
    await call.continue().catch(() => undefined)
  })
  await slowDown(200)
  await tap('酒店')
  await tap('丽人')
  await see('总监剪发 含洗吹')
  await page.waitForTimeout(1800)
  const isAllOf = (names: string[], category: string) =>
    names.length > 3 && names.every((name) => namesIn(category).includes(name))
  await expect.poll(async () => isAllOf(await shownNames(road), '4')).toBe(true)

  await tap('全部分类')
  await see('片儿川面')
  const first = (await shownNames(road)).length
  await cutConnection()
  const scrollTo = (top: number) =>
    page
      .locator('.scroller')
      .last()
      .evaluate((area, to) => area.scrollTo(0, to), top)
  await scrollTo(1e6)
  await see('没有加载出来，点此重试')
  await mendConnection()
  await scrollTo(0)
  await page.waitForTimeout(300)
  await scrollTo(1e6)
  await expect.poll(async () => (await shownNames(road)).length).toBe(first * 2)
})

test('a link to a category shows its goods alone, and one to a category that has gone shows all', async () => {
  const road = await openApp(`${CATEGORIES}?main_id=4`)
  await road.see('总监剪发 含洗吹')
  await road.page.getByRole('tab', { name: '丽人', selected: true }).waitFor()
  expect((await shownNames(road)).filter((name) => !namesIn('4').includes(name))).toEqual([])
  await road.page.evaluate((hash) => (location.hash = hash), `#/${CATEGORIES}?main_id=999`)
  await road.see('片儿川面')
})

test('quick taps between goods and shops show what was tapped last; an emptied box stays empty', async () => {
  const { page, see, miss, tap } = await openApp(`${SEARCH}?key=${encodeURIComponent('咖啡')}`)
  await see('冷萃咖啡液 7 颗装')
  await tap('店铺')
  await tap('商品')
  await tap('店铺')
  await see('1914人推荐')
  await miss('冷萃咖啡液 7 颗装')
  const box = page.getByPlaceholder('商品名称/店铺名称')
  await box.fill('茶')
  await page.keyboard.press('Enter')
  await box.fill('')
  await see('推荐购买')
  await page.waitForTimeout(2500)
  await miss('1914人推荐')
  await miss('没有更多了')

  await box.fill('茶')
  await tap('搜索')
  await see('没有更多了')
  await box.fill('')
  await see('最近搜索')
  await page.getByLabel('清空搜索记录').tap()
  await tap('确定')
  await miss('最近搜索')
})

test('a visitor looks at the ordering page; a member fills the cart with quick taps and a lost answer', async () => {
  const visitor = await openApp(SECOND)
  await visitor.tap('茶与山货')
  await visitor.see('桂花糯米藕 真空装 500 克')
  await visitor.page.getByRole('button', { name: '增加' }).first().tap()
  await visitor.arrive('pages/mainPages/login/newlogin')

  const { page, see, tap } = await openApp(SECOND, { user: member })
  await tap('茶与山货')
  await see('桂花糯米藕 真空装 500 克')
  const row = page.locator('article', { hasText: '桂花糯米藕' })
  const plus = row.getByRole('button', { name: '增加' })
  const count = row.locator('input')
  const held = () => shop.cart.reduce((sum, line) => sum + line.count, 0)
  await plus.evaluate((button: HTMLElement) => (button.click(), button.click()))
  await expect.poll(() => count.inputValue()).toBe('1')
  expect(held()).toBe(1)
  await loseAnswer(page, /cart\/add/, Infinity)
  await plus.tap()
  await expect.poll(() => count.inputValue()).toBe('2')
  await page.unroute(/cart\/add/)
  await see('暂时连不上服务，请稍后再试')
  const number = (await count.boundingBox())!
  await page.touchscreen.tap(number.x + 4, number.y + number.height / 2)
  await row.getByRole('button', { name: '减少' }).tap()
  await expect.poll(() => count.inputValue()).toBe('1')
  expect(held()).toBe(1)
  await expect.poll(() => page.locator('nav .count-badge').first().textContent()).toBe('1')
})

test('where the operator wants the ordering page, the categories give way to it, and the way back leads home', async () => {
  const { page, tap, arrive, back, answer } = await openApp()
  const setting = { goods_page_diy: '2', cgp: { open: 1 }, name: '拾光杭州' }
  await answer('setting/index', { code: 1, data: setting })
  await page.reload()
  await page.goto(`/#/${CATEGORIES}`)
  await arrive(SECOND)
  await tap('鲜花')
  await page.getByRole('button', { name: '展开' }).tap()
  await back()
  await page.getByRole('button', { name: '展开' }).waitFor()
  await arrive(SECOND)
  await back()
  await arrive('pages/mainPages/index/index')
})
