import { expect, test } from 'vitest'
import { createOrder, type Order } from '../sample/records/orders.ts'
import { lineOf } from '../sample/themes/purchases.ts'
import { member, openApp, shop } from './browser'

const DESK = 'pages/subPages/business'
const now = Math.round(Date.now() / 1000)

/** Somebody has bought coffee in the house that the member runs. */
const sell = (given: Partial<Order>) => {
  const listing = shop.goods.find(({ goods }) => goods.goods_id === 4)!
  const order = createOrder({
    ...{ user_id: member.user_id, lines: [lineOf(listing, undefined, 1)], pay_type: 'wechat' },
    ...{ pay_price: '59.00', paid: now - 60, address: shop.addresses[0] },
    buyer: { name: '沈一禾', phone: '13900000022' },
    ...given,
  })
  shop.orders.unshift(order)
  return order
}

test('a parcel leaves once, however often it is confirmed, and its buyer can follow it', async () => {
  const order = sell({ express_type: 1 })
  const list = `${DESK}/order?bus_id=2&store_id=-1&delivergoods=1&express_type=1&order_status=2`
  const road = await openApp(list, { user: member })
  const { page, tap, see, arrive } = road
  await tap('确认发货')
  await arrive(`${DESK}/sendOrder`)
  await tap('确认发货')
  await see('请选择物流公司！')
  await tap('确定')
  await tap('请选择物流公司')
  await tap('顺路快递')
  await page.getByPlaceholder('请填写').fill('SL20261223X')
  let sent = 0
  await page.route(/orderSend/, (call) => {
    sent += 1
    return call.fallback()
  })
  const confirm = page.getByRole('button', { name: '确认发货' }).and(page.locator(':not([inert] *)'))
  await confirm.evaluate((button: HTMLElement) => {
    const timer = setInterval(() => (button.isConnected ? button.click() : clearInterval(timer)), 50)
  })
  await see('发货成功')
  await arrive(`${DESK}/order`)
  expect([sent, order.shipped > 0]).toEqual([1, true])

  const buyer = await openApp(`pages/subPages/order/detail?order_id=${order.order_id}`, { user: member })
  await buyer.see('待收货')
  await buyer.see('物流单号:SL20261223X')
})
