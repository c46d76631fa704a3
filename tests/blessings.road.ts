import { expect, test } from 'vitest'
import { blessings, handOf, takeCard } from '../sample/records/blessings.ts'
import { createUser } from '../sample/records/user.ts'
import { parseRoute } from '../src/platform/routes.ts'
import { openApp, shop, type Road } from './browser.ts'
import { comeBack, loseAnswer, reword } from './network.ts'

const CARDS = 'pages/subPages/blessBag/index?blessing_id=1'
const [spring, , forFollowers] = blessings(shop)

const enter = (mobile: string) => {
  const user = createUser({ mobile, nickName: `朋友${mobile.slice(-2)}` })
  shop.users.push(user)
  return user
}

const copiedLink = async ({ page, see }: Road) => {
  await see('链接已复制')
  const link = await page.evaluate(() => navigator.clipboard.readText())
  return link.slice(link.indexOf('#/') + 2)
}

test('whoever loses the connection while drawing finds the card among his own, gives the double to a friend, who completes the set and wins', async () => {
  const [owner, friend] = [enter('13800000051'), enter('13800000052')]
  const hand = handOf(spring, owner.user_id)
  const road = await openApp(CARDS, { user: owner })
  const { page, tap, see } = road
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await loseAnswer(road.page, /blessing\/join/, Infinity)
  await tap('点我抽奖(剩余3次)')
  await see('没有收到结果，页面已更新')
  expect([hand.drawn, hand.cards[0]]).toEqual([1, 1])
  await page.unroute(/blessing\/join/)
  const draw = page.getByRole('button', { name: '点我抽奖(剩余2次)' })
  await draw.evaluate((button: HTMLElement) => [button.click(), button.click()])
  await tap('赠送好友')
  const gift = await copiedLink(road)
  expect([hand.drawn, hand.cards[0]]).toEqual([2, 2])

  handOf(spring, friend.user_id).cards = [0, 1, 1, 1, 1]
  const other = await openApp(gift, { user: friend })
  await other.see('领取成功')
  expect(await other.url(), 'the next person on this phone is not offered it').not.toContain('log_id')
  await other.tap('点我领奖')
  await other.arrive('pages/subPages/drawlotter/detail/newDetail')
  await other.see('年夜饭八菜礼盒')
  expect([hand.cards[0], handOf(spring, friend.user_id).cards[0]]).toEqual([1, 1])
  // The friend who came brings one more draw.
  await page.getByText('恭喜您').tap()
  await tap('点我抽奖(剩余2次)')
  await see('抽到一张【平安】卡')
})

test('two doubles that are given away one after the other reach two friends', async () => {
  const [owner, first, second] = [55, 56, 57].map((number) => enter(`138000000${number}`))
  handOf(spring, owner.user_id).cards = [3, 0, 0, 0, 0]
  const road = await openApp(CARDS, { user: owner })
  const { page, tap, miss } = road
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await tap('团圆')
  await tap('赠送好友')
  const { options } = parseRoute(await copiedLink(road))
  takeCard(shop, spring, first, options.log_id, options.font_index)
  await miss('链接已复制')
  await tap('赠送好友')
  const other = await openApp(await copiedLink(road), { user: second })
  await other.see('领取成功')
  expect([owner, first, second].map(({ user_id: id }) => handOf(spring, id).cards[0])).toEqual([1, 1, 1])
})

test('a double goes to a second friend only after a question, and has left the collection once the first one has it', async () => {
  const [owner, friend] = [59, 60].map((number) => enter(`138000000${number}`))
  handOf(spring, owner.user_id).cards = [2, 0, 0, 0, 0]
  const road = await openApp(CARDS, { user: owner })
  const { page, tap, see, miss } = road
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await tap('团圆')
  await tap('赠送好友')
  const { options } = parseRoute(await copiedLink(road))
  await miss('链接已复制')
  await tap('赠送好友')
  await see('对方还没有领取')
  await tap('取消')
  takeCard(shop, spring, friend, options.log_id, options.font_index)
  await comeBack(page)
  await miss('赠送好友')
  const held = page.locator('.blessing-card').first().locator('.count-badge')
  await expect.poll(() => held.textContent()).toBe('1')
})

test('a card whose answer and whose whole line are lost shows at the next tap, and is not drawn twice', async () => {
  const owner = enter('13800000053')
  const hand = handOf(spring, owner.user_id)
  const road = await openApp(CARDS, { user: owner })
  const { page, tap, see, miss } = road
  await see('点我抽奖(剩余3次)')
  await loseAnswer(road.page, /blessing\/join/, Infinity)
  await page.route(/blessing\/detail/, (call) => call.abort())
  await tap('点我抽奖(剩余3次)')
  await see(/没有收到结果|暂时连不上/)
  await page.unroute(/blessing\/join/)
  await page.unroute(/blessing\/detail/)
  await miss(/没有收到结果|暂时连不上/)
  await tap('点我抽奖(剩余3次)')
  await see('已更新，请核对')
  await see('点我抽奖(剩余2次)')
  expect(hand.drawn).toBe(1)
})

test('a draw that brings no card shows none', async () => {
  const { page, tap, see } = await openApp(CARDS, { user: enter('13800000058') })
  await reword(page, /blessing\/join/, (card: object) => ({ ...card, name: '', font_index: 0 }))
  await tap('点我抽奖(剩余3次)')
  await see('点我抽奖(剩余2次)')
  expect(await page.getByText('恭喜您').count()).toBe(0)
})

test('whoever must follow the account first can draw afterwards', async () => {
  const { page, tap, see } = await openApp('pages/subPages/blessBag/index?blessing_id=3', {
    user: enter('13800000054'),
  })
  await tap('点我抽奖(剩余3次)')
  await see('关注公众号')
  await page.getByRole('button', { name: '关闭' }).last().tap()
  await tap('点我抽奖(剩余3次)')
  await see('抽到一张【团圆】卡')
  expect(forFollowers.hands.size).toBe(1)
})
