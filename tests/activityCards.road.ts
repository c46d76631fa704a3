import { expect, test } from 'vitest'
import { member, openApp, shop } from './browser'

test('prepaid cards pay for a trip, one for each person', async () => {
  const query = 'goods_id=11&order_type=1&transport_type=110&bus_id=4'
  const road = await openApp(`pages/subPages/flow/checkout?${query}`, { user: member })
  const { page, see, tap, arrive } = road
  await tap('请选择日期')
  await page.locator('.days button:not(.is-out)').first().tap()
  await tap('确认')
  await page.getByRole('button', { name: '增加' }).tap()
  await see('用户信息(2/2)')
  await tap('不使用活动卡')
  await page.getByRole('checkbox', { name: '江南古镇年卡' }).tap()
  await tap('确定')
  await see('已选中1张')
  await tap('提交订单')
  await see('还需使用1张活动卡才能购买')
  await page.getByRole('button', { name: '确定' }).last().tap()
  await tap('已选中1张')
  await page.getByRole('checkbox', { name: '江南古镇亲子卡' }).tap()
  await tap('确定')
  await tap('提交订单')
  const sent = page.waitForRequest((request) => request.method() === 'POST' && /buyNow/.test(request.url()))
  await tap('确认支付')
  const order = new URLSearchParams((await sent).postData() ?? '')
  expect([order.get('card_id'), order.get('actual_pay_price')]).toEqual(['501,502', '39.8'])
  await tap('演练：支付成功')
  await arrive('pages/subPages/flow/success')
  expect(shop.orders[0].pay_price).toBe('39.80')
})
