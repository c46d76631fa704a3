import { expect, test } from 'vitest'
import { DAY } from '../sample/clock.ts'
import { couponsOf, createUserCoupon } from '../sample/records/coupons.ts'
import { ledger, type Movement } from '../sample/records/purse.ts'
import { member, openApp, shop } from './browser.ts'
import { loseAnswer, sleep } from './network.ts'

const MALL = 'pages/subPages/integral/index'

const held = () => couponsOf(shop, member).map(({ coupon_id: id }) => id)

test('a coupon is exchanged after one question, and an exchange without an answer is not paid twice', async () => {
  const { tap, see, miss, page } = await openApp(MALL, { user: member })
  const points = member.integral
  await see(/积分 \+ /)
  await tap('优惠券')
  const tile = page.locator('.coupon-tile', { hasText: '积分立减券' })
  await tile.getByText('200积分').evaluate((button: HTMLElement) => (button.click(), button.click()))
  await see('您是否要花费200积分进行兑换')
  await tap('确定')
  await tile.getByText('去使用').waitFor()
  await miss('您是否要花费')
  await see(String(points - 200))
  expect(held().filter((id) => id === 201)).toHaveLength(1)

  // The back end does it, and its answer gets lost.
  const exchange = (url: URL) => /coupon\/receive/i.test(url.href)
  await loseAnswer(page, exchange)
  await tap('150积分')
  await tap('确定')
  await see('没有收到结果，页面已更新')
  await miss('150积分')
  await see(String(points - 350))
  expect(member.integral).toBe(points - 350)
  expect(held()).toContain(202)
})

test('goods that somebody finds among those for points cost points and money, in sizes too', async () => {
  const { page } = await openApp('pages/subPages/category/list?is_integral=1')
  await page.locator('article', { hasText: '桂花龙井拿铁' }).getByText('300积分 + 15元').waitFor()
})

test('a coupon that is exchanged on its own page is not offered again on the way back', async () => {
  const { tap, see, arrive, back, page } = await openApp(MALL, { user: member })
  const points = member.integral
  await see(/积分 \+ /)
  await tap('优惠券')
  const tile = page.locator('.coupon-tile', { hasText: '城市书店代金券' }).first()
  await tile.locator('b').first().tap()
  await arrive('pages/subPages/couponCenter/details')
  await see('450积分')
  // Whatever is asked for once its price has been read gets no answer in time.
  let readings = 0
  await page.route(/coupon\/details/i, (call) => (++readings === 1 ? call.continue() : undefined))
  await tap('450积分')
  await tap('确定')
  await see('领取成功')
  await see('去使用')
  await back()
  await arrive(MALL)
  await tile.getByText('去使用').waitFor()
  await see(String(points - 450))
})

test('who logs in on the way is not offered again what he has', async () => {
  const [owned, other] = shop.pointsCoupons
  shop.userCoupons.push(createUserCoupon(member, { coupon_id: owned.coupon_id, name: owned.name }))
  const { tap, see, arrive, back, logIn, page } = await openApp(MALL)
  await see(/积分 \+ /)
  await tap('优惠券')
  const tile = page.locator('.coupon-tile', { hasText: owned.name }).first()
  await tile.getByText(`${owned.integral}积分`).waitFor()
  await page.locator('.coupon-tile', { hasText: other.name }).first().locator('b').first().tap()
  await arrive('pages/subPages/couponCenter/details')
  await tap(`${other.integral}积分`)
  await tap('确定')
  await logIn(member)
  await arrive('pages/subPages/couponCenter/details')
  await back()
  await arrive(MALL)
  await tile.getByText('去使用').waitFor()
  await see(String(member.integral))
})

test('what points were spent on is found by its days', async () => {
  const spend = (days: number, explain: string, purse: Movement['purse'] = 'points') => {
    const time = Date.now() / 1000 - days * 86_400
    return { user_id: member.user_id, purse, change: -30, time, explain }
  }
  const movements = ledger(shop)
  movements.length = 0
  movements.push(spend(0, '兑换早餐券'), spend(3, '买了早餐', 'balance'), spend(40, '兑换茶叶'))
  const { tap, see, miss, page } = await openApp('pages/subPages/integral/history', { user: member })
  await see('兑换茶叶')
  await miss('买了早餐')
  await sleep(page, DAY)
  await tap('开始日期')
  const days = page.locator('.van-calendar__day:not(.van-calendar__day--disabled)')
  await days.last().tap()
  await days.last().tap()
  await page.locator('.van-calendar__confirm').tap()
  await see('暂无兑换记录')
  await page.locator('.dates').tap()
  await days.nth(-2).tap()
  await days.last().tap()
  await page.locator('.van-calendar__confirm').tap()
  await see('兑换早餐券')
  await miss('兑换茶叶')
})
