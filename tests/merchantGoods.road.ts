import { expect, test } from 'vitest'
import { memory } from '../sample/themes/merchantGoods.ts'
import { member, openApp, shop } from './browser'

const HOUR = 60 * 60 * 1000

test('a live room whose payment gets no answer is paid once in the end', async () => {
  const road = await openApp('', { user: member })
  const { page, see, tap } = road
  await see('整点秒杀')
  // Without a price nothing is filed: a tap asks for it first.
  await road.cutConnection()
  await page.evaluate(() => (location.hash = '#/pages/subPages/liveApply/index'))
  await see('暂无')
  await road.mendConnection()
  await tap('提交申请')
  await see('山茶与海')
  await page.getByPlaceholder('填写', { exact: true }).fill('林小满')
  await page.getByPlaceholder(/直播间用途/).fill('圣诞热饮上新')
  await page.getByPlaceholder('请填写').first().fill('满满')
  await page.getByPlaceholder('请填写').last().fill('manman')
  // The wheels begin at this moment.
  for (const [hours, label] of ['直播开始时间', '直播结束时间'].entries()) {
    await page.clock.setFixedTime(Date.now() + (24 + hours) * HOUR)
    await tap(label)
    await tap('确定')
  }
  await tap('支付80.00元并提交申请')
  await page.locator('[value=balance]').tap()
  const before = Number(member.balance)
  await page.route(/liveApplyDoOrder/, async (call) => {
    await call.fetch()
    await call.abort()
  })
  await tap('确认支付')
  await see('以免重复支付')
  await tap('确定')
  await page.unroute(/liveApplyDoOrder/)

  await tap('支付80.00元并提交申请')
  await page.locator('[value=balance]').tap()
  await tap('确认支付')
  await see('该申请已付款')
  await tap('确定')
  await tap('查看记录')
  await see('已付款：80.00元')
  expect(memory(shop).rooms).toHaveLength(1)
  expect(Number(member.balance)).toBe(before - 80)
})
