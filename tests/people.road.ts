import { expect, test } from 'vitest'
import { now } from '../sample/clock.ts'
import { createUserCoupon, ownCoupons } from '../sample/records/coupons.ts'
import { groups } from '../sample/records/groups.ts'
import { drawNow, lotteries, ticketFor } from '../sample/records/lotteries.ts'
import { leaders } from '../sample/records/leaders.ts'
import { joinMembers, memberCoupons } from '../sample/records/membership.ts'
import { lineOf } from '../sample/records/orderLines.ts'
import { createCode, createOrder } from '../sample/records/orders.ts'
import { createBusySalesman } from '../sample/records/salesmen.ts'
import { createUser, type User } from '../sample/records/user.ts'
import { backOffice } from '../sample/themes/backOffice.ts'
import { CLERK_PASSWORD } from '../sample/themes/codes.ts'
import { member, openApp, shop } from './browser.ts'
import { intercept } from './network.ts'

const LOGIN = 'pages/mainPages/login/newlogin'
const MERCHANT = 'pages/subPages/business/index'

const arriveAs = (given: Partial<User>) => {
  const user = createUser({ password: 'abc123', ...given })
  shop.users.push(user)
  return user
}

/** The phone remembers him; the back end no longer does. */
const runOut = ({ user_id, nickName }: User) => ({
  token: 'run out',
  user_id,
  userInfo: { user_id, nickName, is_member: 1 },
})

test('a member takes the coupon for members and buys their goods', async () => {
  const user = arriveAs({ nickName: '会员阿芷', mobile: '13900003301' })
  joinMembers(shop, user.user_id, 1)
  const [coupon] = memberCoupons
  const { goods, more } = shop.goods.find((one) => one.goods.goods_id === 127)!
  more.coupon_list = [{ ...coupon, where: 1 }] as unknown as typeof more.coupon_list
  const { see, miss, tap, arrive } = await openApp(`pages/subPages/goods/index/index?goods_id=127`, { user })
  await see(goods.goods_name)
  await miss(String(goods.member_exclusive_remark))
  await tap('立即领取')
  await see('领取成功')
  expect(ownCoupons(shop, user).some(({ coupon_id: id }) => id === coupon.coupon_id)).toBe(true)
  await tap('确定')
  await tap('立即购买')
  await arrive('pages/subPages/flow/checkout')
})

test('a winner whose login has run out is not told that he has lost', async () => {
  const user = arriveAs({ nickName: '中奖的人', mobile: '13900003302' })
  const lottery = lotteries(shop).find(({ id }) => id === 32)!
  lottery.draws[0].tickets.push(ticketFor(user))
  drawNow(shop, lottery)
  const road = await openApp('pages/subPages/drawlotter/index/index?luck_id=32', { stored: runOut(user) })
  await road.tap('登录查看是否中奖')
  await road.arrive(LOGIN)
  await road.logIn(user)
  await road.see('恭喜您中奖，快去领奖吧！')
})

test('a clerk of two merchants stays at the one whose code he has written off', async () => {
  const [restaurant, cafe] = shop.businesses
  const listing = shop.goods.find(({ goods }) => goods.bus_id === restaurant.id)!
  const code = createCode()
  const paid = Math.round(Date.now() / 1000) - 60
  const more = { express_type: 3, paid, created: paid, pay_price: '22.00', total_price: '22.00' }
  const lines = [lineOf(listing, undefined, 1, '1')]
  shop.orders.unshift(createOrder({ ...more, user_id: 0, lines, codes: [code] }))
  const query = `order_type=store&bus_id=${restaurant.id}&code=${code.code}&isurl=1`
  const road = await openApp(`pages/mainPages/order/selfcancel?${query}`, { user: member })
  await road.page.getByRole('checkbox', { name: code.code }).tap()
  await road.tap('确认核销')
  await road.tap('确定')
  await road.arrive(MERCHANT)
  await road.see(restaurant.name)
  await road.miss(cafe.name)
})

test('a salesman hears once that a merchant is a colleague’s, and finds his own centre', async () => {
  const user = arriveAs({ nickName: '业务员小周', mobile: '13900003303' })
  createBusySalesman(shop, user)
  const road = await openApp(`pages/subPages/salesman/index?bus_id=${shop.businesses[1].id}`, { user })
  await road.see(`${shop.businesses[1].name}已经有业务员了`)
  await road.tap('确定')
  await road.see('累计收益')
})

test('a salesman who has gone on to the next shop hears that the last one is a colleague’s', async () => {
  const user = arriveAs({ nickName: '业务员小吴', mobile: '13900003308' })
  createBusySalesman(shop, user)
  const { page, see } = await openApp('', { user })
  let goOn = () => {}
  await intercept(page, /businessBindSalesman/, async (call) => {
    await new Promise<void>((resolve) => (goOn = resolve))
    await call.continue()
  })
  const binding = page.waitForRequest(/businessBindSalesman/)
  await page.goto(`/#/pages/subPages/salesman/index?bus_id=${shop.businesses[1].id}`)
  await binding
  await page.goto(`/#/pages/subPages/salesman/index?bus_id=${shop.businesses[8].id}`)
  await see(shop.businesses[8].name)
  goOn()
  await see(`${shop.businesses[1].name}已经有业务员了`)
})

test('a merchant is bound to the salesman who has opened its code over a bad line', async () => {
  const user = arriveAs({ nickName: '业务员小陈', mobile: '13900003305' })
  createBusySalesman(shop, user)
  const free = shop.businesses[7]
  const { page, see, tap, back } = await openApp('', { user })
  await intercept(page, /businessBindSalesman/, (call) => call.abort())
  await page.goto(`/#/pages/subPages/salesman/index?bus_id=${free.id}`)
  await see('累计收益')
  await tap('账单明细')
  await back()
  await see(free.name)
})

test('whoever is approved as a merchant comes to his own shop, though he works for another one too', async () => {
  const user = arriveAs({ nickName: '新店主', mobile: '13900003306' })
  const [restaurant, cafe] = shop.businesses
  const { posts } = backOffice(shop)
  for (const { id: bus_id } of [cafe, restaurant])
    posts.push({ ...posts[0], id: posts.length + 50, user_id: user.user_id, bus_id })
  const { page, answer, tap, arrive, see } = await openApp('', { user })
  await answer('Live/getBusinessSetting', {
    code: 1,
    data: { status: 2, data: { merchantName: restaurant.name } },
  })
  await page.goto('/#/pages/subPages/merchant/enter/enter')
  await tap('管理店铺')
  await arrive(MERCHANT)
  await see(restaurant.name)
})

test('a buyer who opens nothing but the desk finds his order afterwards', async () => {
  const user = arriveAs({ nickName: '到店的人', mobile: '13900003307' })
  const code = createCode()
  const paid = Math.round(Date.now() / 1000) - 60
  const listing = shop.goods.find(({ goods }) => goods.goods_id === 4)!
  const more = {
    express_type: 3,
    paid,
    created: paid,
    codes: [code],
    lines: [lineOf(listing, undefined, 1, '1')],
  }
  const order = createOrder({ ...more, user_id: user.user_id })
  shop.orders.unshift(order)
  const query = `order_type=user&order_id=${order.order_id}&bus_id=${listing.goods.bus_id}&flag=1`
  const { page, tap, arrive } = await openApp(`pages/mainPages/order/selfcancel?${query}`, { user })
  await page.getByRole('checkbox', { name: code.code }).tap()
  await page.getByLabel('店员密码').fill(CLERK_PASSWORD)
  await tap('确认核销')
  await tap('确定')
  await arrive('pages/subPages/order/detail')
})

test('a composed page names the leader whom somebody has chosen, and a held coupon is there to be used', async () => {
  const user = arriveAs({ nickName: '邻居', mobile: '13900003304' })
  const [leader] = leaders(shop).all
  leaders(shop).chosen.set(user.user_id, leader.reg_id)
  const [coupon] = shop.coupons
  shop.userCoupons.unshift(createUserCoupon(user, { coupon_id: coupon.coupon_id, name: coupon.name }))
  const { page, see, miss } = await openApp('pages/mainPages/index/diypage?page_id=91', { user })
  await see(leader.name)
  const held = `pages/mainPages/user/coupon/receive?coupon_id=${coupon.coupon_id}`
  await page.evaluate((hash) => (location.hash = hash), `#/${held}`)
  await see('立即使用')
  await miss('立即领取')
})

test('whoever has joined a group, but has not opened it, invites friends to it', async () => {
  const user = arriveAs({ nickName: '团员', mobile: '13900003305' })
  const [group] = groups(shop)
  group.members.push({ ...user, order_id: 1, joined: now() })
  group.size += 1
  const query = `groups_group_id=${group.id}`
  const { tap, see } = await openApp(`pages/subPages/groups/index/index?${query}`, { user })
  await tap('已经参团？邀请好友一起拼')
  await see('分享给朋友')
})

test('a visitor who wants the membership is asked to log in', async () => {
  const { tap, arrive } = await openApp('pages/subPages/member/index/index')
  await tap('立即开通')
  await arrive(LOGIN)
})
