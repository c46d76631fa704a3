import { expect, test } from 'vitest'
import { blessings, handOf } from '../sample/records/blessings.ts'
import { createUser } from '../sample/records/user.ts'
import { member, openApp, shop } from './browser.ts'
import { loseAnswer } from './network.ts'

const PAGE = 'pages/subPages/makingFestival'
const [spring] = blessings(shop)

test('a buyer follows the account first; then two quick taps on the gift bag buy it once', async () => {
  const { page, tap, see, arrive, back } = await openApp(`${PAGE}/index?theme_festival_id=33`, {
    user: member,
  })
  await see('活动倒计时')
  await tap('¥99.00 立即购买')
  await see('关注公众号')
  await page.getByRole('button', { name: '关闭' }).last().tap()
  const buy = page.getByRole('button', { name: /立即购买/ })
  await page.waitForTimeout(500)
  await buy.evaluate((button: HTMLElement) => [button.click(), button.click()])
  await arrive('pages/subPages/flow/checkout')
  await see('湖滨年货节 城市礼包')
  await back()
  await arrive(`${PAGE}/index`)
})

test('the tapped section stays lit, and a period of it shows its goods', async () => {
  const { page, tap, see, arrive } = await openApp('', { user: member })
  await page.getByRole('button', { name: '关闭' }).last().tap()
  await tap('新春市集')
  const lit = page.locator('.section-tabs [aria-selected=true]')
  await lit.getByText('店铺热卖').waitFor()
  for (const name of ['砍价免单', '限时秒杀']) {
    await tap(name)
    await page.waitForTimeout(300)
    await page
      .locator('.scroller')
      .last()
      .evaluate((area) => area.scrollBy(0, 1))
    await page.waitForTimeout(1300)
    await expect.poll(() => lit.innerText()).toBe(name)
  }
  await page.locator('.section').filter({ hasText: '秒杀' }).getByRole('tab').nth(1).tap()
  await page.getByText('糖炒栗子').tap()
  await arrive('pages/subPages/goods/index/index')
  await see('糖炒栗子')
})

test('on the festival page a card is drawn over a broken line, and its double goes to a friend', async () => {
  const [owner, friend] = ['13800000061', '13800000062'].map((mobile) => createUser({ mobile }))
  shop.users.push(owner, friend)
  const hand = handOf(spring, owner.user_id)
  hand.cards = [1, 0, 0, 0, 0]
  const { page, tap, see } = await openApp(`${PAGE}/blessingBag?theme_festival_id=32`, { user: owner })
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await see('点我抽奖(剩余3次)')
  await loseAnswer(page, /blessing\/join/, Infinity)
  await tap('点我抽奖(剩余3次)')
  await see('没有收到结果，页面已更新')
  await tap('团圆')
  await tap('赠送好友')
  await see('链接已复制')
  const link = await page.evaluate(() => navigator.clipboard.readText())
  const other = await openApp(link.slice(link.indexOf('#/') + 2), { user: friend })
  await other.see('领取成功')
  expect([hand.cards[0], handOf(spring, friend.user_id).cards[0]]).toEqual([1, 1])
})
