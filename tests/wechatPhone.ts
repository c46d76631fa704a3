import { lineOf } from '../sample/records/orderLines.ts'
import { createOrder } from '../sample/records/orders.ts'
import { member, openApp, shop } from './browser.ts'

/** A phone with WeChat; `settle` says what has become of the first payment that waits for it. */
const WECHAT = `
  const waiting = (window.waiting = [])
  window.settle = async (fault) => {
    const { resolve, reject, prepayId } = waiting.shift()
    if (fault) return reject(new Error(fault))
    await fetch('/sample/paid?order_id=' + prepayId)
    resolve()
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

/** The member's phone, on the page `route`. */
export const openPhone = async (route: string) => {
  const road = await openApp(route, { user: member, phone: WECHAT })
  const { page, tap, see, arrive } = road
  await arrive(route.split('?')[0])
  const open = async (url: string) => {
    await page.evaluate((address) => (location.hash = address), `/${url}`)
    await arrive(url.split('?')[0])
  }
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

/** An order that waits for its money. */
export const newOrder = () => {
  const order = createOrder({
    user_id: member.user_id,
    lines: [lineOf(shop.goods[0], undefined, 1)],
    pay_price: '59.00',
  })
  shop.orders.unshift(order)
  return order
}
