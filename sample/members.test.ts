/*
 * Plays through memberships, rebates, use cards and coupons by sending requests to the sample back
 * end, and moves the clock to see cards run out. Each test gets a new shop on the same fixed day,
 * with enough balance to pay for everything. Within a test the steps build on each other, as time
 * only moves on and purchases stay.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createBackend } from './backend'
import { DAY } from './clock'
import { bindToInviter } from './records/dealers'
import { createAddress } from './records/purchases'
import { createUser } from './records/user'
import { createShop, tokenOf } from './shop'

let shop = createShop()
let backend = createBackend(shop)

/**
 * Shop and back end are looked up at each call, the default user too, so this works on the shop
 * that beforeEach has just made.
 */
const ask = <Data>(route: string, params: object = {}, user = shop.users[0]) =>
  backend(route, { isPost: true, params: { token: tokenOf(user), pay_type: 'balance', ...params } })
    .data as Data

// The clock is set before the shop is made, so that dates taken from it start on the fixed day.
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-11-02T10:00:00+08:00') })
  shop = createShop()
  backend = createBackend(shop)
  shop.users[0].balance = '5000.00'
})
afterEach(() => void vi.useRealTimers())

/**
 * In seconds, as DAY is; Date counts in milliseconds.
 */
const wait = (seconds: number) => vi.setSystemTime(Date.now() + seconds * 1000)

const [SEASON, YEAR, FAMILY] = ['1', '2', '3']
const join = (memberCard: string) => ask('order/buyNow', { memberCard })

test('the card that runs names the membership; those that follow are owned, and run out in their turn', () => {
  // The level of the membership that runs, then whether each card is owned, in the order season,
  // year, family.
  const look = () => {
    const owned = ask<{ status: boolean }[]>('TravelRights/lists').map(({ status }) => status)
    return [shop.users[0].member_level, owned]
  }
  join(YEAR)
  join(SEASON)
  expect(look()).toEqual([2, [true, true, false]])
  // The year is over and the season that was bought with it has begun; another 90 days end that
  // one too.
  wait(366 * DAY)
  expect(look()).toEqual([1, [true, false, false]])
  wait(90 * DAY)
  expect(look()).toEqual([0, [false, false, false]])
  const SEASON_PACK = '951'
  ask('order/buyNow', { goods_id: SEASON_PACK, goods_num: '2', order_type: '1' })
  // Longer than one season lasts, so it is the second of the two packs that still runs.
  wait(91 * DAY)
  expect(look()).toEqual([1, [true, false, false]])

  // One with days of its own begins at once: what is left of the others waits.
  join(FAMILY)
  expect(look()).toEqual([3, [true, false, true]])
  // Far more than a season later. The rest of the second pack would be long gone if it had run on
  // beside the family card.
  vi.setSystemTime(Date.parse('2030-01-01T10:00:00+08:00'))
  expect(look()).toEqual([1, [true, false, false]])
})

test('what a member has saved counts from his first day on', () => {
  const saved = () => {
    const { memberInfo } = ask<{ memberInfo: { card_coupon_price: string } }>('member.Member/MemberInfo')
    return memberInfo.card_coupon_price
  }
  const meal = { goods_id: '101', goods_sku_id: '21', order_type: '1' }
  // The card comes with the meal in one order, and its saving already counts for that meal.
  ask('order/buyNow', { ...meal, memberCard: SEASON })
  expect(saved()).toBe('12.00')
  wait(91 * DAY)
  expect(saved()).toBe('0.00')
  join(SEASON)
  expect(saved()).toBe('0.00')
  ask('order/buyNow', meal)
  // Not 24.00: what was saved under the first card stays out.
  expect(saved()).toBe('12.00')
})

test('a membership that a friend buys earns his inviter something, alone, with goods or in a gift pack', () => {
  const [inviter] = shop.users
  inviter.dealer_user = 1
  const friend = createUser({ mobile: '13811112222', balance: '5000.00' })
  shop.users.push(friend)
  shop.addresses.push(createAddress({ user_id: friend.user_id, default: 1 }))
  // Bound before anything is bought, as the purchases below are to count for the inviter.
  bindToInviter(shop, friend, inviter.user_id)
  for (const purchase of [{ memberCard: YEAR }, { goods_id: '101', memberCard: SEASON }, { goods_id: '951' }])
    ask('order/buyNow', { order_type: '1', ...purchase }, friend)
  const detail = { id: String(friend.user_id), is_settled: '3' }
  interface Member {
    order: { data: { pay_price: string; rebate_commission: string }[] }
  }
  const { order } = ask<Member>('user.dealer.User/getStaffDetail', detail)
  // The latest purchase comes first. The rebate is a tenth of the price: 77.00 gives 7.70.
  expect(order.data.map((row) => [row.pay_price, row.rebate_commission])).toEqual([
    // With what it cost to send the pack.
    ['77.00', '7.70'],
    ['29.00', '2.90'],
    ['88.00', '8.80'],
  ])
})

test('uses that are bought later are added to the card that is there; what a random coupon came to shows', () => {
  const buyUses = (number: string) => ask('card.card/buyCard', { card_id: '13', number })
  buyUses('3')
  buyUses('2')
  // 3 and 2 make 5 in a single entry; a second entry for the same card would fail, as the length
  // of the list must match too.
  expect(ask('card.card/myCard')).toMatchObject({ data: [{ card_id: 13, number: 5 }] })
  const random = { coupon_id: '14' }
  // The amount isn't known beforehand, so it is taken from this reply, and the centre and the
  // details must then show the same.
  const { coupon_price } = ask<{ coupon_price: string }>('user.coupon/receive', random)
  const { data: offers } = ask<{ data: object[] }>('Coupon/getCouponCenter')
  expect(offers).toContainEqual(expect.objectContaining({ coupon_id: 14, is_receive: false, coupon_price }))
  expect(ask('Coupon/details', { id: '14' })).toMatchObject({ coupon_price })
})
