import { expect, test } from 'vitest'
import { lineOf } from '../sample/records/orderLines.ts'
import { createOrder } from '../sample/records/orders.ts'
import { member, openApp, shop } from './browser.ts'
import { intercept, sleep } from './network.ts'

const BALANCE = 'pages/subPages/balance/detail'
const ORDERS = 'pages/mainPages/order/index'
const CHECKOUT = 'pages/subPages/flow/checkout'
const ORDER = 'pages/subPages/order/detail'

/** A phone with WeChat; `settle` says what has become of the first payment that waits for it. */
const WECHAT = `
  const waiting = (window.waiting = [])
  window.settle = (fault) => {
    const { resolve, reject, prepayId } = waiting.shift()
    if (fault) reject(new Error(fault))
    else fetch('/sample/paid?order_id=' + prepayId).then(resolve)
  }
  const answers = {
    initialize: async () => {},
    isInstalled: async () => ({ installed: true }),
    sendPaymentRequest: ({ prepayId }) =>
      new Promise((resolve, reject) => waiting.push({ resolve, reject, prepayId })),
  }
  const methods = Object.keys(answers).map((name) => ({ name, rtype: 'promise' }))
  window.CapacitorCustomPlatform = { name: 'android', plugins: {} }
  window.Capacitor = {
    isNativePlatform: () => true,
    getPlatform: () => 'android',
    PluginHeaders: [{ name: 'CapacitorWechat', methods }],
    nativePromise: (_, method, options) => answers[method](options),
  }`

const openPhone = async (route: string) => {
  const road = await openApp()
  const { page, tap, see, arrive, logIn } = road
  await page.addInitScript({ content: WECHAT })
  await page.goto(`#/${BALANCE}`)
  await page.reload()
  await tap('同意')
  await logIn(member)
  await arrive(BALANCE)
  const open = async (url: string) => {
    await page.evaluate((address) => (location.hash = address), `/${url}`)
    await arrive(url.split('?')[0])
  }
  await open(route)
  /** WeChat lies over the app, or the person comes back by the app switcher. */
  const turn = (state: 'hidden' | 'visible') =>
    page.evaluate((now) => {
      Object.defineProperty(document, 'visibilityState', { value: now, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    }, state)
  /** In WeChat the first payment that waits there ends. */
  const settle = async (fault = '') => {
    await turn('hidden')
    await page.evaluate(`settle('${fault}')`)
    await turn('visible')
  }
  /** Comes back from WeChat without having paid. */
  const lookAway = async () => {
    await tap('确认支付')
    await page.waitForFunction('waiting.length')
    await turn('hidden')
    await turn('visible')
  }
  const payAfterLook = async () => {
    await lookAway()
    await see('暂时没有收到支付结果')
    await settle()
  }
  return { ...road, open, settle, lookAway, payAfterLook }
}

test('whoever looks at the app before he pays in WeChat has paid all the same', async () => {
  const order = createOrder({
    user_id: member.user_id,
    lines: [lineOf(shop.goods[0], undefined, 1)],
    pay_price: '59.00',
  })
  shop.orders.unshift(order)
  const { tap, see, miss, payAfterLook } = await openPhone(`${ORDER}?order_id=${order.order_id}`)
  await tap('去支付')
  await payAfterLook()
  await miss('暂时没有收到支付结果')
  await miss('去支付')
  await see('待发货')
  expect(order.paid).toBeGreaterThan(0)
})

test('a checkout whose payment comes late leads on as ever', async () => {
  shop.cart.push({ user_id: member.user_id, goods_id: '4', goods_sku_id: '', count: 1 })
  const { page, tap, miss, arrive, payAfterLook } = await openPhone('pages/subPages/flow/index')
  await page.getByRole('checkbox', { name: '全选' }).last().tap()
  await tap('结算(1)')
  await tap('提交订单')
  await payAfterLook()
  await arrive('pages/subPages/flow/success')
  await miss('友情提示')
})

const newOrder = () => {
  const order = createOrder({
    user_id: member.user_id,
    lines: [lineOf(shop.goods[0], undefined, 1)],
    pay_price: '59.00',
  })
  shop.orders.unshift(order)
  return order
}

/** What stands open when the first payment arrives, and its page. */
test.each([
  ['a bill', 'question', '立即买单', 'pages/subPages/payOnline/index?id=1'],
  ['a bill', 'sheet', '立即买单', 'pages/subPages/payOnline/index?id=1'],
  [
    'a pound of tea',
    'sheet',
    '提交订单',
    `${CHECKOUT}?goods_id=4&order_type=1&transport_type=20&is_express=1`,
  ],
  ['a recharge', 'sheet', '立即支付', 'pages/subPages/balance/recharge'],
  ['a card', 'sheet', '立即购买', 'pages/subPages/activeCard/goodCardDetail?id=403'],
  ['an application', 'sheet', '付费申请（￥9.90）', 'pages/subPages/dealer/apply/apply'],
])('%s that is paid after all under the %s is not paid again', async (what, place, button, route) => {
  Object.assign(shop.setting, { become: 5, apply_pay_price: '9.90' })
  const { page, tap, see, miss, open, lookAway, settle } = await openPhone(route)
  const begin = async () => {
    if (what === 'a bill') {
      await page.getByPlaceholder('请输入支付金额').fill('200')
      await see('200.00')
    }
    if (what === 'an application') {
      await page.getByPlaceholder('请输入真实姓名').fill('林小满')
      await tap('微信群')
    }
    await tap(button)
  }
  await begin()
  await lookAway()
  await tap('确定')
  await miss('暂时没有收到支付结果')
  if (what !== 'an application') await open(ORDERS)
  if (what !== 'an application') await open(route)
  await begin()
  await see('上一次没有收到结果')
  if (place === 'sheet') {
    await tap('再次提交')
    await see('确认支付')
  }
  await settle()
  await see('上一次支付已经成功')
  await miss('上一次没有收到结果')
  await miss('确认支付')
  await tap('确定')
  if (what === 'an application') return miss(button)
  // Whoever pays now wants one more.
  await begin()
  await see('确认支付')
})

/** Nobody knows yet what has come of the first payment, and the sheet stands open for the second. */
const openSecondBill = async () => {
  const road = await openPhone('pages/subPages/payOnline/index?id=1')
  const { page, tap, see, arrive, back, lookAway } = road
  const begin = async () => {
    await page.getByPlaceholder('请输入支付金额').fill('200')
    await see('200.00')
    await tap('立即买单')
  }
  await begin()
  await lookAway()
  await tap('确定')
  await arrive(BALANCE)
  await back()
  await begin()
  await tap('再次提交')
  return { ...road, begin }
}

test.each(['on its way', 'open in WeChat'])(
  'a bill that is paid while the second payment is %s is not paid again, and called paid',
  async (state) => {
    const { page, tap, see, miss, arrive, back, begin, settle } = await openSecondBill()
    const isOnItsWay = state === 'on its way'
    let answer = () => {}
    const held = new Promise<void>((resolve) => (answer = resolve))
    const payment = /PayOnline\/pay\b/
    if (isOnItsWay) await intercept(page, payment, (call) => held.then(() => call.continue()))
    const sent = page.waitForRequest(payment)
    await tap('确认支付')
    await sent
    if (!isOnItsWay) await page.waitForFunction('waiting.length === 2')
    await settle()
    if (isOnItsWay) answer()
    else await settle('cancel')
    await see('上一次支付已经成功')
    expect(await page.evaluate('waiting.length')).toBe(0)
    await tap('确定')
    await arrive(BALANCE)
    await back()
    await begin()
    await see('确认支付')
    await miss('上一次')
  },
)

test.each(['the first', 'the second'])(
  'whoever has paid a bill twice after all, %s of them first, hears so',
  async (first) => {
    const { page, tap, see, settle } = await openSecondBill()
    await tap('确认支付')
    await page.waitForFunction('waiting.length === 2')
    if (first === 'the second') await page.evaluate('waiting.reverse()')
    await settle()
    if (first === 'the second') {
      await see('买单成功')
      await tap('确定')
    }
    await settle()
    await see('共付款两次')
  },
)

/** The sheet stands open for what was in the cart. */
const orderCart = async () => {
  shop.cart = [{ user_id: member.user_id, goods_id: '4', goods_sku_id: '', count: 1 }]
  const road = await openPhone('pages/subPages/flow/index')
  await road.page.getByRole('checkbox', { name: '全选' }).last().tap()
  await road.tap('结算(1)')
  await road.tap('提交订单')
  return road
}

test('a cart whose payment is called off leads to its order', async () => {
  const { page, tap, see, miss, arrive } = await orderCart()
  await tap('确认支付')
  await page.waitForFunction('waiting.length')
  await page.evaluate("settle('cancel')")
  await see('支付失败')
  await page.evaluate("document.dispatchEvent(new Event('visibilitychange'))")
  await tap('确定')
  await arrive(ORDERS)
  await see('待付款')
  await miss('购物车中的商品已变化')
})

test('an order whose first payment arrives late closes its sheet in true words', async () => {
  const { order_id: id } = newOrder()
  const { tap, see, miss, lookAway, settle } = await openPhone(`${ORDER}?order_id=${id}`)
  await tap('去支付')
  await lookAway()
  await tap('确定')
  await tap('去支付')
  await tap('再次提交')
  await see('确认支付')
  await settle()
  await see('上一次支付已经成功')
  await miss('有变化')
  await miss('确认支付')
  await tap('确定')
  await miss('去支付')
  await miss('友情提示')
})

test('a second payment that is called off makes the doubt about the first no younger', async () => {
  const order = newOrder()
  const { page, tap, see, miss, lookAway, settle } = await openPhone(`${ORDER}?order_id=${order.order_id}`)
  await tap('去支付')
  await lookAway()
  await tap('确定')
  await tap('取消订单')
  await see('支付确认中')
  await sleep(page, 300)
  await tap('去支付')
  await tap('再次提交')
  await tap('确认支付')
  await page.waitForFunction('waiting.length === 2')
  await page.evaluate('waiting.shift()')
  await settle('cancel')
  await see('订单未支付')
  await tap('确定')
  await miss('订单未支付')
  await tap('取消订单')
  await tap('仍要取消')
  await tap('确定')
  await see('已取消')
  expect(order.paid).toBe(0)
})

test.each([
  ['paid', 'at once', ''],
  ['paid', 'after he was told that nobody knows', ''],
  ['called off', 'at once', 'cancel'],
  ['called off', 'after he was told that nobody knows', 'cancel'],
])(
  'a cart that is %s %s while its buyer looks at his addresses leads him to his orders',
  async (_, when, fault) => {
    const { page, tap, see, miss, arrive, back, lookAway, settle } = await orderCart()
    await lookAway()
    await page.locator('.receipt, .address').first().tap()
    if (when !== 'at once') await tap('确定')
    await settle(fault)
    if (fault && when === 'at once') await tap('确定')
    await back()
    await arrive(ORDERS)
    await miss('购物车中的商品已变化')
    await see(fault ? '待付款' : '待发货')
  },
)
