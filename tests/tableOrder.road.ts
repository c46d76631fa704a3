import { expect, test } from 'vitest'
import { createUser } from '../sample/records/user.ts'
import { member, openApp, shop } from './browser.ts'

const CHECKOUT = 'pages/subPages/flow/checkout'
const LOGIN = 'pages/mainPages/login/newlogin'
const TABLE = 'pages/subPages/goods/qrorder/qrorder'

const scanned = (tid: number) =>
  `pages/mainPages/change/index?q=${encodeURIComponent(`https://example.com/t?aUrl=dining&tid=${tid}`)}`

test('a stranger orders "大份" of two dishes, logs in at the hand-over, and pays each at its own price once', async () => {
  const road = await openApp(scanned(13))
  const { page, see, miss, tap, arrive, back } = road
  await see('B1 包间“听雨”')
  const dish = (name: string) => page.locator('article', { hasText: name })
  for (const name of ['龙井虾仁', '东坡肉']) {
    await dish(name).getByText('选规格').tap()
    await tap('加入购物车')
    await miss('加入购物车')
  }
  const sum = page.locator('.bottom-bar .price')
  await expect.poll(() => sum.textContent()).toBe('￥121.9')

  const pay = page.getByRole('button', { name: '去结算' })
  await road.cutConnection()
  await pay.tap()
  await see('暂时连不上服务，请稍后再试')
  await road.mendConnection()
  await pay.evaluate((button: HTMLElement) => (button.click(), button.click()))
  await arrive(LOGIN)
  await road.logIn(member)
  await arrive(TABLE)
  await expect.poll(() => sum.textContent()).toBe('￥121.9')

  await pay.evaluate((button: HTMLElement) => (button.click(), button.click()))
  await arrive(CHECKOUT)
  await see('青禾小馆·武林店 B1 包间“听雨”')
  // Unpaid, the dishes are still there.
  await back()
  await arrive(TABLE)
  await expect.poll(() => sum.textContent()).toBe('￥121.9')
  await tap('去结算')
  await arrive(CHECKOUT)
  await tap('提交订单')
  await tap('确认支付')
  await tap('演练：支付成功')
  await arrive('pages/subPages/flow/success')
  expect(shop.orders).toHaveLength(1)
  expect(shop.orders[0].lines.map(({ goods_name: name, price, count }) => [name, price, count])).toEqual([
    ['龙井虾仁', '102.00', 1],
    ['东坡肉', '19.90', 1],
  ])
  await back()
  await arrive(TABLE)
  await miss('去结算')
})

test('whoever logs in on the phone of another person finds none of his dishes', async () => {
  const other = createUser({ mobile: '13900002222', password: '123456' })
  shop.users.push(other)
  const { page, see, miss, tap, arrive, logIn } = await openApp(`${TABLE}?tid=13`, { user: member })
  await page.locator('article', { hasText: '龙井虾仁' }).getByText('选规格').tap()
  await tap('加入购物车')
  await miss('加入购物车')
  shop.tokens.clear()
  await tap('去结算')
  await arrive(LOGIN)
  await logIn(other)
  await arrive(TABLE)
  await see('龙井虾仁')
  await miss('去结算')
})

test('dishes leave the cart once their order is paid, wherever that happens; later ones stay', async () => {
  const road = await openApp(`${TABLE}?tid=12`, { user: member })
  const { page, see, tap, arrive, back } = road
  const add = (name: string) =>
    page.locator('article', { hasText: name }).getByRole('button', { name: '增加' }).tap()
  const sum = page.locator('.bottom-bar .price')
  const orderUnpaid = async () => {
    await tap('去结算')
    await arrive(CHECKOUT)
    await tap('提交订单')
    await tap('确认支付')
    await tap('演练：取消支付')
    await see('支付失败')
    await tap('确定')
    await arrive('pages/mainPages/order/index')
  }
  await add('宋嫂鱼羹')
  await orderUnpaid()
  await back()
  await arrive(TABLE)
  await add('西湖醋鱼')
  await expect.poll(() => sum.textContent()).toBe('￥124')
  await orderUnpaid()
  const first = page.locator('article', { hasText: '宋嫂鱼羹' }).last()
  await first.getByRole('button', { name: '去支付' }).tap()
  await tap('确认支付')
  await tap('演练：支付成功')
  await arrive('pages/subPages/order/detail')
  await back()
  await arrive('pages/mainPages/order/index')
  await back()
  await arrive(TABLE)
  await expect.poll(() => sum.textContent()).toBe('￥88')
})

test('without a code the page asks for one', async () => {
  const { see, tap } = await openApp(TABLE)
  await tap('确定')
  await see('请扫描正确的餐桌码')
})

test('a menu that got lost comes at the next try', async () => {
  const { page, see, tap, answer, mendConnection } = await openApp()
  await answer('matter.index/goodsCate', { code: 3, msg: '', data: null })
  await page.goto(`/#/${TABLE}?tid=12`)
  await see('没有加载出来，点此重试')
  await mendConnection()
  await tap('没有加载出来，点此重试')
  await see('青禾小馆·武林店 A2')
  await see('宋嫂鱼羹')
})
