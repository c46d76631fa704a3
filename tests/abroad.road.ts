import { expect, test } from 'vitest'
import { DAY, dayText, now } from '../sample/clock.ts'
import { appointments } from '../sample/records/appointments.ts'
import { comingNights, hotels } from '../sample/records/hotels.ts'
import { member, openApp, shop, type Road } from './browser.ts'
import { chooseDay } from './calendar.ts'

const CHECKOUT = 'pages/subPages/flow/checkout'
const CONFIRM = 'pages/subPages/subscribe/confirm'

const pay = async ({ tap, arrive }: Road) => {
  await tap('提交订单')
  await tap('确认支付')
  await tap('演练：支付成功')
  await arrive('pages/subPages/flow/success')
}

const ZONES = ['Asia/Tokyo', 'Europe/Berlin', 'America/Los_Angeles']

test.each(ZONES)('from %s a room is booked for the nights that show', async (timezoneId) => {
  const { merchant, rooms } = hotels(shop).find((one) => one.merchant.name === '望江国际大酒店')!
  const { goods_id, goods_name } = rooms[0].listing.goods
  const first = comingNights(shop, Number(goods_id), 30).findIndex(({ left }) => left)
  const nights = [first, first + 1].map((days) => dayText(now() + days * DAY))
  const url = `pages/subPages/hotel/searchList?date=${nights}`
  const road = await openApp(url, { user: member, timezoneId })
  const { page, see, tap, arrive } = road
  await tap(merchant.name)
  await page.locator('.room', { hasText: goods_name }).getByRole('button', { name: '预定' }).tap()
  await see('价格：')
  await page.getByRole('button', { name: '预定', exact: true }).last().tap()
  await arrive(CHECKOUT)
  for (const [, month, day] of nights.map((night) => night.split('-').map(Number)))
    await see(`${month}月${day}日`)
  await pay(road)
  const [from, to] = nights
  expect(shop.orders[0].booked).toMatchObject({ from, to })
})

test.each(ZONES)('from %s a ticket is bought for the day that shows', async (timezoneId) => {
  const query = 'goods_id=9&order_type=1&transport_type=60&bus_id=4'
  const road = await openApp(`${CHECKOUT}?${query}`, { user: member, timezoneId })
  await road.tap('请选择日期')
  const day = await chooseDay(road)
  await road.see(day)
  await pay(road)
  expect(shop.orders[0].booked).toMatchObject({ from: day })
})

test.each(ZONES)('from %s a table is booked for the day that shows', async (timezoneId) => {
  const query = 'goods_id=142&order_type=1&transport_type=10&bus_id=1&is_reservation=1&isPreShopping=1'
  const road = await openApp(`${CHECKOUT}?${query}`, { user: member, timezoneId })
  const { see, tap, arrive } = road
  await tap('选择预约门店')
  await arrive(CONFIRM)
  await tap('请选择使用日期')
  const day = await chooseDay(road)
  await see(day.replaceAll('-', '/'))
  await tap('立即预约')
  await arrive(CHECKOUT)
  await see(day.replaceAll('-', '/'))
  await pay(road)
  expect(dayText(appointments(shop)[0].reserve_time)).toBe(day)
  const { order_id } = shop.orders[0]
  await road.page.evaluate((id) => {
    location.hash = `#/pages/subPages/subscribe/info?order_id=${id}`
  }, order_id)
  await see(day.split('-').map(Number).join('-'))
})
