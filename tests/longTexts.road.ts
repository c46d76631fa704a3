import { expect, test } from 'vitest'
import { now } from '../sample/clock.ts'
import { lineOf } from '../sample/records/orderLines.ts'
import { createOrder } from '../sample/records/orders.ts'
import { cards } from '../sample/themes/cards.ts'
import { member, openApp, shop } from './browser.ts'

const LONG = '加厚款配礼盒、手提袋和一张可以写满祝福的卡片，'.repeat(3)

const orderOf = (goods_attr: string) => {
  const line = { ...lineOf(shop.goods[0], undefined, 1), goods_attr }
  const order = createOrder({ user_id: member.user_id, express_type: 1, paid: now(), lines: [line] })
  shop.orders.unshift(order)
  return order.order_id
}

const cardAt = (address: string) => {
  for (const { store } of shop.businesses) for (const one of store) one.address = address
  cards(shop).held.push({ id: 9, user_id: member.user_id, card_id: 41, card_number: '', number: 12 })
  return 9
}

test.each([
  ['variant', '申请售后', () => `pages/subPages/order/detail?order_id=${orderOf(LONG)}`],
  ['address', /^[\d.]+km$/, () => `pages/subPages/card/details?id=${cardAt(LONG)}`],
])('a long %s pushes nothing off the screen', async (_, text, arrange) => {
  const { page } = await openApp(arrange(), { user: member })
  const place = await page.getByText(text, { exact: true }).first().boundingBox()
  expect(place!.x + place!.width).toBeLessThanOrEqual(390)
})
