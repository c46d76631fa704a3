import { expect, test } from 'vitest'
import type { Sku } from '@/components/goods/goods'
import {
  goodsPrice,
  hasFewerPackages,
  isPackageFull,
  stockedPackages,
  packagesOf,
  typedCountRefusal,
  withCount,
} from './packages'
import { goodsOf } from './purchased'
import type { Checkout } from './records'
import { recordsOf } from './testRecords'

const skus: Sku[] = [
  { spec_sku_id: '21', goods_price: '30.00', stock_num: 2, member_coupon_price: '3' },
  { spec_sku_id: '22', goods_price: '20.00', stock_num: '9', member_coupon_price: '2' },
]

/** The back end prices the first package lower than its variant. */
const open = (together: '1' | '2', sku = skus): Checkout => {
  const query = { goods_id: '101', goods_sku_id: '21', is_meal: '1', meal_together_buy: together }
  const preview = { order_total_price: '28.00', goods_list: [{ goods_id: 101, goods_name: '', sku }] }
  const checkout = recordsOf(query, {}, { preview })
  checkout.choice.packages = stockedPackages(checkout)
  return checkout
}

const countsOf = (checkout: Checkout) => packagesOf(checkout).map(({ goods_num: count }) => count)

test.each<[string, '1' | '2', [string, number][], number[], number]>([
  ['as it was opened: the price of the back end', '1', [], [1, 0], 2800],
  ['one more of the same', '1', [['21', 2]], [2, 0], 6000],
  ['one more of another', '1', [['22', 1]], [1, 1], 5000],
  ['none', '1', [['21', 0]], [0, 0], 0],
  ['one kind only: the other gives way', '2', [['22', 2]], [0, 2], 4000],
  [
    'as at first again',
    '1',
    [
      ['21', 2],
      ['21', 1],
    ],
    [1, 0],
    2800,
  ],
])('%s', (_, together, changes, counts, total) => {
  const checkout = open(together)
  for (const [id, count] of changes) checkout.choice.packages = withCount(checkout, id, count)
  expect([countsOf(checkout), goodsPrice(checkout)]).toEqual([counts, total])
})

test.each([
  [-1, '数量不能小于0'],
  [3, '不能超过最大数量2'],
  [0, ''],
])('a typed count of %s', (count, refusal) => {
  expect(typedCountRefusal(packagesOf(open('1'))[0], count)).toBe(refusal)
})

test('a limited package is limited for "+" and for typing', () => {
  const [item] = packagesOf(open('1', [{ ...skus[0], limit_buy: 20, limit_num: 1 }]))
  expect(isPackageFull(item)).toBe(true)
  expect(typedCountRefusal(item, 2)).toBe('该规格最大购买数量为1')
})

test.each<[string, '1' | '2', object, boolean[], string]>([
  ['together', '1', {}, [true, true], '每人限购2件'],
  ['of the one that is chosen', '2', {}, [false, false], '每人限购2件'],
  ['in a group, which has limits of its own', '1', { orderType: 'group' }, [false, false], ''],
])('two packages for each person: %s', (_, together, terms, areFull, refusal) => {
  const checkout = open(together)
  Object.assign(checkout.purchase, { orderType: 'ordinary', ...terms })
  Object.assign(goodsOf(checkout), { limit_buy: '10' })
  checkout.answers.preview.max_buy_num = '2'
  checkout.choice.packages = withCount(checkout, '22', 1)
  const packages = packagesOf(checkout)
  expect(packages.map(isPackageFull)).toEqual(areFull)
  expect(typedCountRefusal(packages[1], 3)).toBe(refusal)
})

test('a new preview keeps the chosen packages with their appointments, as far as there is stock', () => {
  const checkout = open('1')
  checkout.choice.packages = withCount(checkout, '22', 3).map((one) => ({ ...one, time: '2026/05/01' }))
  const [goods] = checkout.answers.preview.goods_list!
  const sku = [skus[0], { ...skus[1], stock_num: 2 }]
  checkout.answers.preview.goods_list = [{ ...goods, sku } as typeof goods]
  expect(stockedPackages(checkout)).toMatchObject([
    { goods_num: 1, time: '2026/05/01' },
    { goods_num: 2, time: '2026/05/01' },
  ])
})

test.each<[string, Sku['stock_num'] | undefined, number, boolean]>([
  ['sold out', '0', 0, true],
  ['whose stock is not told', undefined, 1, false],
])('a package %s', (_, stock_num, count, isMissed) => {
  const checkout = open('1')
  const sku = [{ ...skus[0], stock_num } as Sku]
  const opened = open('1', sku)
  checkout.answers.preview.goods_list = opened.answers.preview.goods_list
  for (const one of [checkout, opened]) expect(stockedPackages(one)[0].goods_num).toBe(count)
  expect(hasFewerPackages(checkout)).toBe(isMissed)
  const [item] = packagesOf(opened)
  expect([isPackageFull(item), Boolean(typedCountRefusal(item, 5))]).toEqual([isMissed, isMissed])
})

test('whoever opens a single package that has sold out hears of it', () => {
  const sku = [{ ...skus[0], spec_sku_id: '', stock_num: 0 }]
  const preview = { goods_list: [{ goods_id: 101, goods_name: '', sku }] }
  const checkout = recordsOf({ goods_id: '101', is_meal: '1' }, {}, { preview })
  expect([hasFewerPackages(checkout), stockedPackages(checkout)[0].goods_num]).toEqual([true, 0])
})
