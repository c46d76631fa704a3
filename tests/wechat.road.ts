import { expect, test } from 'vitest'
import { lineOf } from '../sample/records/orderLines.ts'
import { createOrder } from '../sample/records/orders.ts'
import { member, openApp, shop } from './browser.ts'

const ORDER = 'pages/subPages/order/detail'

/** A phone with WeChat; `settle` says what has become of the first payment that waits for it. */
const WECHAT = `
  const waiting = (window.waiting = [])
  window.settle = (fault) => {
    const { resolve, reject } = waiting.shift()
    fault ? reject(new Error(fault)) : resolve()
  }
  const answers = {
    initialize: async () => {},
    isInstalled: async () => ({ installed: true }),
    sendPaymentRequest: () => new Promise((resolve, reject) => waiting.push({ resolve, reject })),
  }
  const methods = Object.keys(answers).map((name) => ({ name, rtype: 'promise' }))
  window.CapacitorCustomPlatform = { name: 'android', plugins: {} }
  window.Capacitor = {
    isNativePlatform: () => true,
    getPlatform: () => 'android',
    PluginHeaders: [{ name: 'CapacitorWechat', methods }],
    nativePromise: (_, method) => answers[method](),
  }`

const openPhone = async (route: string) => {
  const road = await openApp()
  const { page, tap, see, logIn } = road
  await page.addInitScript({ content: WECHAT })
  await page.goto(`#/${route}`)
  await page.reload()
  await tap('同意')
  await logIn(member)
  /** WeChat lies over the app, or the person comes back by the app switcher. */
  const turn = (state: 'hidden' | 'visible') =>
    page.evaluate((now) => {
      Object.defineProperty(document, 'visibilityState', { value: now, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    }, state)
  /** Comes back from WeChat without having paid, and pays then. */
  const payAfterLook = async () => {
    await tap('确认支付')
    await page.waitForFunction('waiting.length')
    await turn('hidden')
    await turn('visible')
    await see('暂时没有收到支付结果')
    await turn('hidden')
    await page.evaluate('settle()')
    await turn('visible')
  }
  return { ...road, payAfterLook }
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
