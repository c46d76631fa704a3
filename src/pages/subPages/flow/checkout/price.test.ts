import { expect, test } from 'vitest'
import type { UserCoupon } from '@/components/coupon/userCoupon'
import type { ActivityCard } from '../api'
import { activityCardsPrice, isOffered, priceOrder, showMoney, type OrderCosts } from './price'

const order = (costs: Partial<OrderCosts>): OrderCosts => ({
  kind: 'self',
  orderType: '1',
  goods: '100.00',
  isPackage: false,
  packages: 0,
  expressFee: '8.00',
  packageFee: -1,
  packingFee: '1.00',
  cityFee: '5.00',
  usesPoints: true,
  pointsMoney: '',
  memberDiscount: 0,
  leaderDiscount: 0,
  cardPrice: null,
  coupon: null,
  ...costs,
})

const coupon = (fields: object) =>
  ({ user_coupon_id: 1, name: '', rule: 1, stime: '', etime: '', ...fields }) as UserCoupon
const eightTenths = coupon({ coupon_type: 20, discount: '8' })
const fiftyOff = coupon({ coupon_type: '10', reduce_price: '50' })
const freight = coupon({ coupon_type: 30, reduce_price: '8.00' })

test.each<[string, Partial<OrderCosts>, number, number]>([
  ['fetched: no fee', {}, 10000, 0],
  ['sent: with its fee', { kind: 'express' }, 10800, 0],
  ['brought: packing and courier', { kind: 'city' }, 10600, 0],
  ['points, then a discount', { pointsMoney: '10', coupon: eightTenths }, 7200, 1800],
  ['points kept', { pointsMoney: '10', usesPoints: false }, 10000, 0],
  [
    'a capped discount',
    { goods: '90', coupon: coupon({ coupon_type: 20, discount: 8, max_price_type: 1, max_price: 5 }) },
    8500,
    500,
  ],
  [
    'more off than the goods cost: the fee stays',
    { kind: 'express', goods: '30', coupon: fiftyOff },
    800,
    5000,
  ],
  ['freight off a smaller fee', { kind: 'express', expressFee: '6', coupon: freight }, 10000, 800],
  ['a member pays less for ordinary orders', { memberDiscount: '12.50' }, 8750, 0],
  ['but not for a group', { memberDiscount: '12.50', orderType: '2', leaderDiscount: 500 }, 9500, 0],
  ['a member card is bought too', { memberDiscount: '20', cardPrice: '29.00' }, 10900, 0],
  [
    'packages sent: their own fee',
    { isPackage: true, goods: '30', packages: 2000, packageFee: '6', kind: 'express' },
    5600,
    0,
  ],
  ['packages fetched: none, whatever the back end says', { isPackage: true, packageFee: '8' }, 10000, 0],
  ['packages brought: the courier alone', { isPackage: true, packageFee: '8', kind: 'city' }, 10600, 0],
  ['packages take no coupon and no points', { isPackage: true, coupon: fiftyOff, pointsMoney: 5 }, 10000, 0],
  ['activity cards set the price', { cardsPrice: 5970 }, 5970, 0],
  [
    'one coupon that must not fall short by a hair',
    { goods: '128.20', coupon: coupon({ coupon_type: 10, reduce_price: '8.20' }) },
    12000,
    820,
  ],
])('%s', (_, costs, payable, cut) => {
  expect(priceOrder(order(costs))).toMatchObject({ payable, cut })
})

test.each<[string, UserCoupon, Parameters<typeof isOffered>[1], boolean]>([
  [
    'points bring the goods below its threshold',
    coupon({ coupon_type: 10, rule: 0, rule_min_money: '100' }),
    { kind: 'self', amount: 9500 },
    false,
  ],
  [
    'exactly its threshold',
    coupon({ coupon_type: 10, rule: 0, rule_min_money: '120.00' }),
    { kind: 'self', amount: 12000 },
    true,
  ],
  [
    'no points: nobody looks at it',
    coupon({ coupon_type: 10, rule: 0, rule_min_money: '100' }),
    { kind: 'self' },
    true,
  ],
  ['a freight coupon without a delivery', freight, { kind: 'self' }, false],
  ['a freight coupon with a courier, whose fee it leaves alone', freight, { kind: 'city' }, false],
  ['a freight coupon by express', freight, { kind: 'express' }, true],
])('a coupon is offered: %s', (_, one, limits, isShown) => {
  expect(isOffered(one, limits)).toBe(isShown)
})

test('activity cards pay each piece for every night', () => {
  const cards = [{ discount_price: '50' }, { discount_price: '1' }] as ActivityCard[]
  expect([
    activityCardsPrice(cards, 2, 3),
    activityCardsPrice([{ discount_price: 19.9 } as ActivityCard], 3),
  ]).toEqual([30000, 5970])
})

test.each([
  [undefined, '0'],
  [0, '0'],
  ['0.00', '0.00'],
  ['12.5', '12.50'],
])('%s shows as %s', (amount, text) => {
  expect(showMoney(amount)).toBe(text)
})
