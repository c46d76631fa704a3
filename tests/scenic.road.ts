import { expect, test } from 'vitest'
import { DAY, dayText, now } from '../sample/clock.ts'
import { member, openApp, shop } from './browser.ts'
import { chooseDay } from './calendar.ts'
import { sleep } from './network.ts'

const HOME = 'pages/subPages/reservation/index'
const BOARD = 'pages/subPages/reservation/rankingBoard'
const SPOT = 'pages/subPages/reservation/reservation'
const CHECKOUT = 'pages/subPages/flow/checkout'
const PAST = '所选日期已过，请核对后再提交'

test('a ticket for tomorrow is booked from the ranking board; checkout and order name the day', async () => {
  const road = await openApp('', { user: member })
  const { page, see, tap, arrive, url } = road
  await page.getByRole('button', { name: '关闭' }).first().tap()
  await tap('景区预约')
  await arrive(HOME)
  await tap('灵隐飞来峰')
  await arrive(SPOT)
  await tap('口碑榜第1名')
  await arrive(BOARD)
  expect(await url()).toContain('type=2')
  await see('Tovalen口碑榜')
  await tap('西湖风景名胜区')
  await arrive(SPOT)
  await see('西湖三岛联票 成人')
  await tap('订明日')
  await tap('西湖三岛联票 成人')
  await arrive('pages/subPages/goods/index/index')
  await tap('立即购买')
  await arrive(CHECKOUT)
  const day = dayText(now() + DAY)
  await see(`使用日期${day}`)
  await tap('提交订单')
  await tap('确认支付')
  await tap('演练：取消支付')
  await see('支付失败')
  await tap('确定')
  await tap('去支付')
  await tap('确认支付')
  await tap('演练：支付成功')
  await arrive('pages/subPages/order/detail')
  await see(day)
  const booked = shop.orders.filter(({ paid }) => paid)
  expect(booked.map((order) => [order.booked?.from, order.booked?.to])).toEqual([[day, undefined]])
  expect(shop.orders).toHaveLength(1)
})

test('tickets that have shown for today are asked for anew once another day is chosen', async () => {
  const { page, tap, see } = await openApp(`${SPOT}?id=1`, { user: member })
  const askedFor = () =>
    page
      .waitForRequest((request) => request.url().includes(`bus_type=${encodeURIComponent('游船')}`))
      .then((request) => Number(new URL(request.url()).searchParams.get('reserve_time')))
  const first = askedFor()
  await tap('游船')
  await see('西湖手划船 一小时')
  await tap('门票')
  await tap('订明日')
  const second = askedFor()
  await tap('游船')
  expect((await second) - (await first)).toBe(DAY)
})

test('the day that was corrected at the checkout counts for the next ticket, too', async () => {
  const road = await openApp(`${SPOT}?id=1`, { user: member })
  const { tap, see, arrive, back } = road
  const open = async (ticket: string) => {
    await tap(ticket)
    await tap('立即购买')
    await arrive(CHECKOUT)
  }
  await open('西湖三岛联票 成人')
  await tap('使用日期')
  const day = await chooseDay(road)
  await back()
  await arrive('pages/subPages/goods/index/index')
  await back()
  await see(`更多日期 ${day.slice(5)}`)
  await open('西湖三岛联票 两大一小')
  await see(`使用日期${day}`)
})

test('a dinner that is booked for another day leaves the day of the ticket below as it was', async () => {
  const dinner = shop.goods.find(({ goods }) => goods.goods_id === 142)!
  shop.goods.sort((one, other) => Number(other === dinner) - Number(one === dinner))
  const road = await openApp(`${SPOT}?id=1`, { user: member })
  const { page, tap, arrive, back } = road
  await tap('西湖三岛联票 成人')
  await tap(dinner.goods.goods_name)
  await tap('立即购买')
  await tap('选择预约时间')
  await tap('请选择使用日期')
  await chooseDay(road)
  await tap('立即预约')
  await arrive(CHECKOUT)
  await page.getByText('预约门店').waitFor()
  for (const route of ['pages/subPages/goods/index/index', 'pages/subPages/goods/index/index', SPOT]) {
    await back()
    await arrive(route)
  }
  await page.getByRole('radio', { name: '订今天', checked: true }).waitFor()
})

test('the day that was chosen for one spot is that of the next', async () => {
  const { tap, see, arrive, back } = await openApp(HOME, { user: member })
  await tap('灵隐飞来峰')
  await arrive(SPOT)
  await tap('订明日')
  await back()
  await arrive(HOME)
  await tap('西湖风景名胜区')
  await tap('西湖三岛联票 成人')
  await tap('立即购买')
  await see(`使用日期${dayText(now() + DAY)}`)
})

test('a day that passes before its ticket is booked makes way for the next one, and people hear of it', async () => {
  const { page, tap, arrive, back, see, miss } = await openApp(`${SPOT}?id=1`, { user: member })
  await tap('口碑榜第2名')
  await arrive(BOARD)
  await sleep(page, DAY)
  await back()
  await see(PAST)
  await tap('确定')
  await arrive(SPOT)
  await miss(PAST)
  await tap('西湖三岛联票 成人')
  await see('立即购买')
  await sleep(page, 2 * DAY)
  await tap('立即购买')
  await see(PAST)
  await arrive(CHECKOUT)
  await see(`使用日期${dayText(now() + 2 * DAY)}`)
})

test('under a browser translator the chip names the day that was chosen last', async () => {
  const { page, see, tap, translate } = await openApp(`${SPOT}?id=1`, { user: member })
  const choose = async (later: number) => {
    await page.getByRole('radio', { name: '更多日期' }).tap()
    const day = dayText(now() + later * DAY)
    await page
      .locator('.van-calendar__month')
      .nth(Number(day.slice(5, 7) !== dayText().slice(5, 7)))
      .locator('.van-calendar__day')
      .filter({ hasText: new RegExp(`^${Number(day.slice(-2))}(\\D|$)`) })
      .tap()
    await tap('确认')
    await see(`更多日期 ${day.slice(5)}`)
  }
  await choose(3)
  await translate()
  await choose(4)
})

test('who runs a spot and in which province it lies can be changed in a hurry', async () => {
  const { page, see, miss, tap } = await openApp(HOME, { user: member })
  await see('西溪国家湿地公园')
  const own = page.getByRole('switch')
  await own.tap()
  await miss('西溪国家湿地公园')
  await own.tap()
  await see('西溪国家湿地公园')
  await tap('浙江')
  await tap('江苏')
  await see('拙政园')
  await miss('西溪国家湿地公园')
})

test('hot spots are found by city and word, and tell of themselves in films that count once', async () => {
  const road = await openApp('pages/subPages/store/scenicSpotList', { user: member })
  const { page, see, miss, tap, arrive } = road
  await tap('宁波市')
  await see('天一阁博物院')
  await miss('西湖风景名胜区')
  await tap('全部')
  await page.getByRole('searchbox').fill('湿地')
  await page.getByRole('searchbox').press('Enter')
  await miss('天一阁博物院')
  await tap('西溪国家湿地公园')
  await arrive('pages/subPages/store/scenicSpotDeatil')
  await see('西溪国家湿地公园简介')
  let visits = 0
  page.on('request', (request) => (visits += Number(request.url().includes('visitAdd'))))
  const film = page.locator('video').first()
  const play = () => film.evaluate((video: HTMLVideoElement) => void video.dispatchEvent(new Event('play')))
  await play()
  await play()
  await expect.poll(() => visits).toBe(1)
})

test.each([
  [HOME, 'province/lists', '西溪国家湿地公园'],
  [`${SPOT}?id=1`, 'goods/getAttractionGoods', '西湖三岛联票 成人'],
])('%s goes on once %s answers after all', async (page, route, words) => {
  const road = await openApp('pages/mainPages/user/index', { user: member })
  await road.answer(route, 'nonsense')
  await road.page.evaluate((url) => (location.hash = `/${url}`), page)
  await road.see('内容没有加载出来')
  road.errors.length = 0
  await road.mendConnection()
  await road.tap('确定')
  await road.tap('重新加载')
  await road.see(words)
})
