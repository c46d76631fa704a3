import { expect, test } from 'vitest'
import { DAY, dayText, now } from '../sample/clock.ts'
import { member, openApp, shop } from './browser.ts'

const HOME = 'pages/subPages/reservation/index'
const BOARD = 'pages/subPages/reservation/rankingBoard'
const SPOT = 'pages/subPages/reservation/reservation'
const CHECKOUT = 'pages/subPages/flow/checkout'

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
  const [day, next] = [1, 2].map((later) => dayText(now() + later * DAY))
  const short = (date: string) => date.split('-').slice(1).map(Number)
  await see(new RegExp(`${short(day)[0]}月${short(day)[1]}日`))
  await see(new RegExp(`${short(next)[0]}月${short(next)[1]}日`))
  await tap('提交订单')
  await tap('确认支付')
  await tap('演练：取消支付')
})
