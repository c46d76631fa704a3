import { expect, test } from 'vitest'
import type { StoreHours } from '@/components/shop/stores'
import { chosenSku, checkoutLink, heldCount, isWorthBringing } from './storeCart'
import { hoursTexts } from './hours'
import { offerKind, offerState } from './offers'

const at = (hours: number) => Date.UTC(2026, 4, 1, hours - 8)

test.each<[StoreHours[] | undefined, string]>([
  [undefined, '无'],
  [[], ''],
  [['' as never, [at(8), at(22)]], '     08:00:00-22:00:00'],
  [[[at(8), String(at(22))]], '     08:00:00-22:00:00'],
  [
    [
      [at(10), at(14), '午市'],
      [at(17), ''],
    ],
    '     午市10:00:00-14:00:00     17:00:00-',
  ],
])('%j reads "%s"', (time, text) => expect(hoursTexts(time).join('')).toBe(text))

test.each([
  [0, '普通营销'],
  ['1', '秒杀'],
  [3, '抽奖'],
  [4, '砍价'],
  [9, '砍价'],
])('an offer of kind %s is called %s', (type, name) => expect(offerKind(type)).toBe(name))

test.each([
  [99, '未开始', '距开始', 1],
  [150.5, '进行中', '距结束', 49.5],
  [201, '已结束', '已结束', 0],
])('after %d seconds an offer from 100 to 200 is %s', (now, state, caption, seconds) =>
  expect(offerState({ start_time: 100, end_time: '200' }, now * 1000)).toMatchObject({
    state,
    caption,
    seconds,
  }),
)

const skus = ['5_12', '5_13'].map((spec_sku_id) => ({
  spec_sku_id,
  goods_id: 7,
  goods_price: 19.9,
  stock_num: 9,
}))
const held = [
  { goods_id: 8, goods_sku_id: '5_12', total_num: 9 },
  { goods_id: '7', goods_sku_id: '5_12', total_num: '3' },
  { goods_id: 7, goods_sku_id: '5_13', total_num: 1 },
]

test('the same choices of another goods item count apart, an only variant is the chosen one, and the total is exact', () => {
  expect(chosenSku(['5', '12'], skus, held)).toEqual({ sku: skus[0], count: 3, total: 5970 })
  expect(chosenSku(['5'], skus, held)).toEqual({ sku: undefined, count: 0, total: 0 })
  expect(chosenSku([], skus.slice(0, 1), held)).toMatchObject({ count: 3 })
  expect(heldCount(held, 7)).toBe(3)
})

test.each([
  ['19.9', 20, false],
  [20, '20.00', true],
  ['0.01', '', true],
])('%s is delivered from %s on: %s', (price, start, isBrought) =>
  expect(isWorthBringing(price, start)).toBe(isBrought),
)

test('the checkout is told every row of the cart that holds something', () => {
  const cart = { store_id: 301, cart_type: 'store_wm' } as const
  expect(checkoutLink(cart, [{ ...held[0], total_num: '0' }, ...held.slice(1)])).toBe(
    'pages/subPages/flow/checkout?transport_type=20&cart_indexes=["7_5_12","7_5_13"]&isCart=1&order_type=1&is_city=1&store_id=301&cart_type=store_wm',
  )
  expect(checkoutLink(cart, [])).toBe('')
})
