import { expect, test } from 'vitest'
import { today } from '../sample/clock.ts'
import { createStore } from '../sample/records/businesses.ts'
import { shopMemory } from '../sample/themes/shops.ts'
import { member, openApp, shop, type Road } from './browser'
import { intercept, loseAnswer } from './network.ts'

const SHOP = 'pages/subPages/shopDetail/shopDetail'
const CHECKOUT = 'pages/subPages/flow/checkout'
const LOGIN = 'pages/mainPages/login/newlogin'

const dishOf = ({ page }: Road, name: string) => page.locator('article').filter({ hasText: name })
const plus = (road: Road, name: string) => dishOf(road, name).getByRole('button', { name: '增加' })

test('from the ranking a visitor fills the cart of a delivering store: bar, checkout and order agree', async () => {
  const road = await openApp('pages/subPages/goodshop/goodshop')
  const { page, see, tap, arrive } = road
  await tap('青禾小馆 武林店')
  await arrive(SHOP)
  await see('暂无加入商品')
  await plus(road, '东坡肉').tap()
  await arrive(LOGIN)
  await road.logIn(member)
  await arrive(SHOP)

  await plus(road, '东坡肉').evaluate((button: HTMLElement) => (button.click(), button.click()))
  await see('￥38.00')
  // Its answer is lost on the way back: the piece has counted.
  await loseAnswer(page, /cart%2Fadd|cart\/add/)
  await plus(road, '东坡肉').evaluate(async (button: HTMLElement) => {
    button.click()
    await new Promise(requestAnimationFrame)
    // Too early: the checkout would show one piece.
    document.querySelector<HTMLElement>('.cart-bar .btn')?.click()
  })
  await see('￥76.00')

  await tap('汤羹饮品')
  await road.miss('宋嫂鱼羹')
  await tap('全部')
  await dishOf(road, '龙井虾仁').getByRole('button', { name: '选择规格' }).tap()
  const card = page.getByRole('dialog').filter({ hasText: '已选：' })
  await card.getByRole('button', { name: '增加' }).tap()
  await see('已选：数量 1、小份')
  await tap('大份')
  await card.getByRole('button', { name: '增加' }).tap()
  await see('已选：数量 1、大份')
  await card.getByRole('button', { name: '关闭' }).tap()
  await see('￥246.00')

  await page
    .getByRole('button', { name: '去结算' })
    .first()
    .evaluate((button: HTMLElement) => (button.click(), button.click()))
  await arrive(CHECKOUT)
  await see('246.00元')
  await tap('提交订单')
  await tap('确认支付')
  await tap('演练：支付成功')
  await arrive('pages/subPages/flow/success')
  expect(shop.orders[0]).toMatchObject({ express_type: 6, total_price: '246.00' })
  expect(shop.orders[0].lines.map(({ goods_attr, count }) => [goods_attr, count])).toEqual([
    ['', 2],
    ['小份', 1],
    ['大份', 1],
  ])
  expect(shop.cart).toEqual([])

  // What has been paid still stands in the bar until the cart has been read again.
  await road.slowDown(1500)
  await road.back()
  await arrive(SHOP)
  await page
    .locator('.cart-bar .btn')
    .first()
    .evaluate((button: HTMLElement) => button.click())
  await see('暂无加入商品')
  await arrive(SHOP)
  await road.mendConnection()
})

test('a store that rests takes no order until it opens', async () => {
  const road = await openApp(`${SHOP}?store_id=304&bus_id=2&cityCateId=15`, { user: member })
  await plus(road, '巴斯克蛋糕').tap()
  await road.see('商家休息中，请在营业时间内下单')
  await road.tap('我知道了')
  await road.miss('购买提醒')
  expect(shop.cart).toEqual([])

  // What was put there while it was open can't be changed either, and the list of the cart says why.
  const cake = shop.goods.find(({ goods }) => goods.goods_name.startsWith('巴斯克蛋糕'))!.goods
  const row = { user_id: member.user_id, cart: 'store_wm 304', goods_id: String(cake.goods_id) }
  shop.cart.push({ ...row, goods_sku_id: '', count: 3 })
  await road.page.reload()
  await road.see('￥96.00')
  await road.page.getByRole('button', { name: '去结算' }).first().tap()
  await road.arrive(CHECKOUT)
  await road.see('商家休息中，请在营业时间内下单')
  await road.tap('确定')
  await road.back()
  await road.arrive(SHOP)
  await road.page.getByRole('button', { name: '购物车' }).first().tap()
  await road.page.getByRole('dialog').getByRole('button', { name: '增加' }).tap()
  await road.tap('我知道了')
  await road.miss('购买提醒')
  expect(shop.cart).toMatchObject([{ count: 3 }])

  const { resting } = shopMemory(shop)
  const store = shop.businesses[1].store.find(({ id }) => id === 304)!
  store.time = [[today(0) * 1000, today(23, 59) * 1000]]
  resting.delete(304)
  await road.page.getByRole('dialog').getByRole('button', { name: '增加' }).tap()
  await road.tap('我知道了')
  await road.miss('购买提醒')
  await road.page.getByRole('dialog').getByRole('button', { name: '增加' }).tap()
  await road.see('￥128.00')
  expect(shop.cart.splice(0)).toMatchObject([{ count: 4 }])
})

test('the chosen part of a menu stays marked when the store has sorted it anew, and gives way once it is gone', async () => {
  const menu = ['全部', '面饭点心', '时蔬凉菜', '汤羹饮品'].map((name, place) => ({
    name,
    category_id: [0, 11, 14, 12][place],
  }))
  const road = await openApp(`${SHOP}?store_id=301&bus_id=1`, { user: member })
  const chips = road.page.locator('.trade-area').first()
  const chosen = () => chips.getByRole('radio', { checked: true }).allTextContents()
  const comeBackTo = async (data: typeof menu) => {
    await road.answer('Business/getBusinessCate', { code: 1, data })
    await road.page.locator('article').last().tap()
    await road.arrive('pages/subPages/goods/index/index')
    await road.back()
    await road.arrive(SHOP)
  }
  await road.tap('汤羹饮品')
  await road.miss('宋嫂鱼羹')
  await comeBackTo([...menu].reverse())
  await expect.poll(chosen).toEqual(['汤羹饮品'])
  await comeBackTo(menu.slice(0, 3))
  await expect.poll(chosen).toEqual(['全部'])
  await road.see('宋嫂鱼羹')
})

test('back on the page the stores are still those of the marked circle', async () => {
  const road = await openApp(`${SHOP}?store_id=301&bus_id=1`, { user: member })
  const { page, arrive, back } = road
  const names = () => page.locator('.store-card b').allTextContents()
  await page.locator('.store-card').first().waitFor()
  const before = await names()
  const answered = page.waitForResponse(/storeInfo/)
  await page.locator('.trade-area').last().getByRole('radio').nth(3).tap()
  await answered
  await expect.poll(names).not.toEqual(before)
  const chosen = await names()
  await page.locator('article').last().tap()
  await arrive('pages/subPages/goods/index/index')
  const reread = page.waitForResponse(/storeDetail/)
  await back()
  await reread
  await arrive(SHOP)
  expect(await names()).toEqual(chosen)
})

test('a cart that has been emptied is empty, though the answer got lost', async () => {
  const owner = { user_id: member.user_id, cart: 'store_wm 301' }
  shop.cart.push({ ...owner, goods_id: '5001', goods_sku_id: '', count: 3 })
  const road = await openApp(`${SHOP}?store_id=301&bus_id=1`, { user: member })
  await road.see('￥114.00')
  await road.page.getByRole('button', { name: '购物车' }).first().tap()
  await loseAnswer(road.page, /cart%2Fclear|cart\/clear/)
  await road.tap('清空购物车')
  await road.see('购物车(共0件商品)')
  expect(shop.cart).toEqual([])
})

test('one of 25 stores is chosen, whose second page failed at first; a second tap leaves the checkout open', async () => {
  const [merchant] = shop.businesses.filter(({ id }) => id === 2)
  merchant.store.push(
    ...Array.from({ length: 23 }, (_, index) => createStore({ bus_id: 2, name: `自提点 ${index}` })),
  )
  const road = await openApp(
    `${CHECKOUT}?goods_id=4&order_type=1&transport_type=20&is_express=1&is_zt=1&run_errands=1&bus_id=2`,
    { user: member },
  )
  const { page, see, tap, arrive } = road
  await intercept(page, /lists.*page=2/i, (call) => call.abort())
  await tap('上门自提')
  await tap('山茶与海·湖滨店 0571-86001304')
  await arrive('pages/subPages/store/list')
  const last = page.getByRole('radio', { name: '自提点 22' })
  await page.locator('.stores article').last().scrollIntoViewIfNeeded()
  await tap('没有加载出来，点此重试')
  await expect
    .poll(async () => {
      await page.locator('.stores article').last().scrollIntoViewIfNeeded()
      return last.count()
    })
    .toBe(1)
  await last.evaluate((button: HTMLElement) => (button.click(), button.click()))
  await arrive(CHECKOUT)
  await see('自提点 22')
})

test('where the operator names the page as a tab, the cart leads to the checkout as well', async () => {
  const owner = { user_id: member.user_id, cart: 'store_wm 301' }
  shop.cart.push({ ...owner, goods_id: '5001', goods_sku_id: '', count: 3 })
  const road = await openApp('', { user: member })
  const tab = { name: 'home', text: '首页', linkurl: SHOP, order: 1, iconPath: {}, iconactivePath: {} }
  const menu = { style: {}, data: { home: tab } }
  await road.answer('diy.Diy/getNavigationMenu', { code: 1, data: [{ checkList: [{ path: SHOP }], menu }] })
  await road.page.goto(`#/${SHOP}?store_id=301&bus_id=1`)
  await road.page.reload()
  await road.page.locator('.tab-bar').waitFor()
  await road.see('￥114.00')
  await road.page.getByRole('button', { name: '购物车' }).first().tap()
  await road.see('购物车(共1件商品)')
  await road.page.getByRole('dialog').getByRole('button', { name: '去结算' }).tap()
  await road.arrive(CHECKOUT)
})
