import { expect, test } from 'vitest'
import { now } from '../sample/clock.ts'
import { lineOf } from '../sample/records/orderLines.ts'
import { createOrder } from '../sample/records/orders.ts'
import { member, openApp, shop } from './browser.ts'

const NOTICES = 'pages/mainPages/user/notice'

test('the notices fit the marked kind, whichever answer comes first', async () => {
  const lines = [lineOf(shop.goods[0], undefined, 1)]
  shop.orders.unshift(createOrder({ user_id: member.user_id, lines, paid: now() }))
  const { page, tap, see, miss, slowDown, mendConnection } = await openApp(`${NOTICES}?secondType=1`, {
    user: member,
  })
  await see(/您买的“片儿川面.*已付款/)
  await miss(/签到奖励/)
  await slowDown(600)
  await tap('活动')
  await mendConnection()
  await tap('账户')
  await see(/签到奖励/)
  await page.waitForTimeout(800)
  await miss(/周末湖边市集/)
  expect(await page.getByRole('tab', { selected: true }).innerText()).toBe('账户')
})

test('footprints, credit score and the rules behind it', async () => {
  const { see, tap, miss, page } = await openApp('pages/mainPages/user/history', { user: member })
  await see('莫干山云海栈道')
  await see('07-19')
  await page.goto('/#/pages/mainPages/user/creditPoint')
  await see('等2个服务')
  await tap('了解分数 >')
  await see(/初始值为80分/)
  await page.getByRole('button', { name: '关闭' }).tap()
  await miss(/初始值为80分/)
})
