import { expect, test } from 'vitest'
import type { Sku } from '@/components/goods/goods'
import {
  changePackage,
  createPackages,
  keepChoices,
  typedCountRefusal,
  type PackageChange,
  type PackagePrice,
} from './packages'

const skus: Sku[] = [
  { spec_sku_id: '21', goods_price: '30.00', stock_num: 2, member_coupon_price: '3' },
  { spec_sku_id: '22', goods_price: '20.00', stock_num: '9', member_coupon_price: '2' },
]
const start = { items: createPackages(skus, 101, '21'), goods: '30.00', beyond: 0 }

const after = (combines: boolean, ...changes: [number, PackageChange][]) => {
  const end = changes.reduce<PackagePrice>(
    (price, [place, change]) => changePackage(price, place, change, combines),
    start,
  )
  return {
    counts: end.items.map(({ goods_num: count }) => count),
    total: Number(end.goods) * 100 + end.beyond,
  }
}

test.each<[string, boolean, [number, PackageChange][], number[], number]>([
  ['combined, one more of another', true, [[1, 'up']], [1, 1], 5000],
  [
    'combined, down to nothing and no further',
    true,
    [
      [0, 'down'],
      [0, 'down'],
    ],
    [0, 0],
    0,
  ],
  [
    'combined, no more than there are',
    true,
    [
      [0, 'up'],
      [0, 'up'],
    ],
    [2, 0],
    6000,
  ],
  ['combined, typed', true, [[1, { to: 3 }]], [1, 3], 9000],
  [
    'one kind only: the other gives way',
    false,
    [
      [1, 'up'],
      [1, 'up'],
    ],
    [0, 2],
    4000,
  ],
  ['one kind only: a change that changes nothing', false, [[1, 'down']], [1, 0], 3000],
])('%s', (_, combines, changes, counts, total) => {
  expect(after(combines, ...changes)).toEqual({ counts, total })
})

test.each([
  [-1, '数量不能小于0'],
  [3, '不能超过最大数量2'],
  [0, ''],
])('a typed count of %s', (count, refusal) => {
  expect(typedCountRefusal(start.items[0], count)).toBe(refusal)
})

test('a limited package is limited for "+" and for typing', () => {
  const [item] = createPackages([{ ...skus[1], limit_buy: 20, limit_num: 1 }], 101, '22')
  expect(changePackage({ items: [item], goods: 0, beyond: 0 }, 0, 'up', true).items[0].goods_num).toBe(1)
  expect(typedCountRefusal(item, 2)).toBe('该规格最大购买数量为1')
})

test('a new preview keeps the chosen packages with their appointments, as far as there is stock', () => {
  const chosen = changePackage(start, 1, { to: 3 }, true).items.map((item) => ({
    ...item,
    time: '2026/05/01',
  }))
  const fresh = createPackages([skus[0], { ...skus[1], stock_num: 2 }], 101, '21')
  const { items, beyond } = keepChoices({ ...start, items: fresh }, chosen, true)
  expect(items).toMatchObject([
    { goods_num: 1, time: '2026/05/01' },
    { goods_num: 2, time: '2026/05/01' },
  ])
  expect(beyond).toBe(4000)
})

test('one kind only: what was opened at a lower price takes nothing off the kind that is kept', () => {
  const chosen = changePackage(start, 1, 'up', false)
  const { goods, beyond } = keepChoices({ ...start, goods: '25.00' }, chosen.items, false)
  expect([goods, beyond]).toEqual([chosen.goods, chosen.beyond])
})
