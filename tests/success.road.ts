import { expect, test } from 'vitest'
import { lineOf } from '../sample/records/orderLines'
import { createOrder } from '../sample/records/orders'
import { member, openApp, shop } from './browser'
import { loseAnswer } from './network'

const SUCCESS = 'pages/subPages/flow/success'

test('a reward is received once, and an older answer does not offer it again', async () => {
  const lines = [lineOf(shop.goods[0], undefined, 1)]
  const order = createOrder({ user_id: member.user_id, lines, pay_price: '88.60', paid: 1 })
  const points = member.integral
  shop.orders.push(order)
  const road = await openApp(`${SUCCESS}?order_id=${order.order_id}`, { user: member })
  const { page, see, miss } = road
  // A look at the order first takes nothing away.
  await road.tap('查看订单')
  await road.arrive('pages/subPages/order/detail')
  await road.back()
  await see('88 积分')
  const received: string[] = []
  page.on('request', (request) => {
    if (request.url().includes('receiveRecord')) received.push(request.url())
  })
  // Coming back from another app asks for the offers; that answer is late.
  let held = 0
  await page.route(/getWebPayMarketing/, async (call) => {
    const answer = await call.fetch()
    if (held++ === 0) await new Promise((resolve) => setTimeout(resolve, 1200))
    await call.fulfill({ response: answer })
  })
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  const button = page.getByRole('button', { name: '领取', exact: true }).first()
  await button.evaluate((one: HTMLElement) => [one.click(), one.click()])
  await see('领取成功')
  await page.waitForTimeout(1300)
  await see('已领取')
  expect(received).toHaveLength(1)
  expect(member.integral).toBe(points + 88)
  await page.waitForTimeout(1000)
  await button.tap()
  await miss(/^领取$/)
  expect(shop.userCoupons[0].name).toBe('下午茶折扣券')
})

test('a look at the order takes no reward away that could not be read yet', async () => {
  const lines = [lineOf(shop.goods[0], undefined, 1)]
  const order = createOrder({ user_id: member.user_id, lines, pay_price: '36.00', paid: 1 })
  shop.orders.push(order)
  const { page, tap, arrive, back, see, miss } = await openApp('pages/mainPages/order/index', {
    user: member,
  })
  await arrive('pages/mainPages/order/index')
  await loseAnswer(page, /getWebPayMarketing/)
  await page.evaluate((url) => (location.hash = url), `#/${SUCCESS}?order_id=${order.order_id}`)
  await arrive(SUCCESS)
  await miss('支付信息查询中...')
  await tap('查看订单')
  await arrive('pages/subPages/order/detail')
  await back()
  await see('36 积分')
})

test('without a known order the way leads to the orders', async () => {
  const road = await openApp(SUCCESS, { user: member })
  await road.tap('查看订单')
  await road.arrive('pages/mainPages/order/index')
  expect(await road.url()).toContain('type=delivery')
})
