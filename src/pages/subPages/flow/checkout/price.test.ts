/*
 * Pins down how an order's price is put together: which rows priceOrder gives, in cents, and what
 * is left to pay. Each case changes a few costs of a default order of goods for 10000 and names
 * the rows it expects besides the goods. Two smaller tests cover the price of activity cards and
 * how amounts are written.
 */
import { expect, test } from 'vitest'
import type { UserCoupon } from '@/components/coupon/userCoupon'
import type { ActivityCard } from '../api'
import { activityCardsPrice, priceOrder, showMoney, type OrderCosts } from './price'

/**
 * The cast lets a case leave fields out or mix numbers and text. rule is 1 unless a case overrides
 * it, even with undefined.
 */
const coupon = (fields: object) =>
  ({ user_coupon_id: 1, name: '', rule: 1, stime: '', etime: '', ...fields }) as UserCoupon

/** Goods for 100; what coupons are given are offered, and the first one chosen. */
const price = ({ offered = [], ...costs }: Partial<OrderCosts> & { offered?: object[] }) =>
  priceOrder({
    kind: 'self',
    goods: 10000,
    memberSaving: 0,
    points: 0,
    pointsWish: 'withCoupon',
    leaderDiscount: 0,
    offers: { coupons: offered.map(coupon), envelopes: [] },
    couponId: '1',
    parcelFee: 800,
    courierFee: 500,
    packingFee: 100,
    ...costs,
  })

/**
 * The buyer pays eight tenths: of 9000 left after points, 1800 comes off.
 */
const eightTenths = { coupon_type: 20, discount: '8' }
const fiftyOff = { coupon_type: '10', reduce_price: '50' }
const freight = { coupon_type: 30, reduce_price: '8.00' }

// Reductions are negative and fees positive. With goods for 10000 and 500 in points, 9500 is left:
// a threshold of 95.01 is missed, so the coupon is used and the points are not, while 95 is just
// reached and both count. Reductions stop at what is left: goods for 5100 less 300 in points leave
// 4800, so a coupon for 5000 takes only 4800.
test.each<[string, Parameters<typeof price>[0], Record<string, number>]>([
  ['fetched: no fee', {}, {}],
  ['sent: with its fee', { kind: 'express' }, { parcel: 800 }],
  ['brought: courier and packing', { kind: 'city' }, { courier: 500, packing: 100 }],
  ['points, then a discount', { points: 1000, offered: [eightTenths] }, { points: -1000, coupon: -1800 }],
  ['points kept', { points: 1000, pointsWish: 'never' }, {}],
  ['a capped discount', { offered: [{ ...eightTenths, max_price_type: 1, max_price: 5 }] }, { coupon: -500 }],
  [
    'more off than the goods cost: the fee stays',
    { kind: 'express', goods: 3000, offered: [fiftyOff] },
    { coupon: -3000, parcel: 800 },
  ],
  [
    'freight off a smaller fee',
    { kind: 'express', parcelFee: 600, offered: [freight] },
    { coupon: -600, parcel: 600 },
  ],
  ['a freight coupon without a parcel', { kind: 'city', offered: [freight] }, { courier: 500, packing: 100 }],
  ['a red envelope without a type', { offered: [{ reduce_price: '3' }] }, { coupon: -300 }],
  ['a red envelope of type 50', { offered: [{ coupon_type: 50, reduce_price: 3 }] }, { coupon: -300 }],
  ['a discount that the back end leaves out', { offered: [{ coupon_type: 20 }] }, {}],
  [
    'a member card is bought too',
    { memberSaving: 2000, membership: 2900 },
    { member: -2000, membership: 2900 },
  ],
  ['but not where it saves nothing', { membership: 2900 }, {}],
  [
    'activity cards pay for all there is',
    { kind: 'express', cardsPrice: 0, points: 500, membership: 2900, memberSaving: 500, offered: [fiftyOff] },
    { activityCards: -10000 },
  ],
  [
    'a threshold that points don’t reach: the chosen coupon goes first',
    { points: 500, offered: [{ ...fiftyOff, rule: 0, rule_min_money: '95.01' }] },
    { coupon: -5000 },
  ],
  [
    'the same where the back end leaves out its switch',
    { points: 500, offered: [{ ...fiftyOff, rule: undefined, rule_min_money: '95.01' }] },
    { coupon: -5000 },
  ],
  [
    'unless the buyer wants his points first',
    { points: 500, pointsWish: 'first', offered: [{ ...fiftyOff, rule: 0, rule_min_money: '95.01' }] },
    { points: -500 },
  ],
  ['points pay all: the chosen coupon goes first', { points: 10000, offered: [fiftyOff] }, { coupon: -5000 }],
  ['a coupon that pays all alone', { goods: 3000, points: 300, offered: [fiftyOff] }, { coupon: -3000 }],
  [
    'a coupon that leaves something to points',
    { goods: 5100, points: 300, offered: [fiftyOff] },
    { points: -300, coupon: -4800 },
  ],
  [
    'a threshold that they just reach',
    { points: 500, offered: [{ ...fiftyOff, rule: 0, rule_min_money: '95' }] },
    { points: -500, coupon: -5000 },
  ],
  [
    'without points the back end has looked at it',
    { offered: [{ ...fiftyOff, rule: 0, rule_min_money: '101' }] },
    { coupon: -5000 },
  ],
])('%s', (_, costs, expected) => {
  const { rows, payable } = price(costs)
  // The goods row is in every case, so it is split off and the cases needn't repeat it.
  const { goods, ...others } = Object.fromEntries(rows.map(({ kind, amount }) => [kind, amount]))
  // A row of 0 would fail here, so whatever doesn't apply must have no row at all.
  expect(others).toEqual(expected)
  // The total must agree with the rows: goods for 3000, less 3000, plus a fee of 800 leave 800.
  expect(payable).toBe(Object.values(expected).reduce((sum, amount) => sum + amount, goods))
})

test('each activity card pays for a piece, and for every night', () => {
  // Two pieces for three nights cost (5000 + 1990) × 3 = 20970. Three pieces with two cards cost
  // 5000 + 1990 + 5000 = 11990, so the piece without a card of its own counts at 50 again, and
  // nights left out count as one.
  const cards = [{ discount_price: '50' }, { discount_price: '19.9' }] as ActivityCard[]
  expect([activityCardsPrice(cards, 2, 3), activityCardsPrice(cards, 3)]).toEqual([20970, 11990])
})

// Text gets two decimals, but a missing amount and the number 0 show as a bare 0.
test.each([
  [undefined, '0'],
  [0, '0'],
  ['0.00', '0.00'],
  ['12.5', '12.50'],
])('%s shows as %s', (amount, text) => {
  expect(showMoney(amount)).toBe(text)
})
