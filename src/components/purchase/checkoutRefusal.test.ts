import { expect, test } from 'vitest'
import { createGoods, createSku } from '../../../sample/records/goods'
import { checkoutRefusal, limitsOf, packageWithStock } from './checkoutRefusal'

test.each([
  ['ordinary', undefined, '购买数量已达上限'],
  ['bargain', undefined, ''],
  ['group', undefined, ''],
  ['group', { is_limit: 1, limit_num: 2, buyNumber: '1' }, ''],
  ['group', { is_limit: 1, limit_num: 2, buyNumber: '2' }, '购买数量已达上限'],
] as const)(
  'goods of which somebody has all that he may, type "%s", group %j: %s',
  (type, group, refusal) => {
    const goods = createGoods({ limit_buy: 10, surplus_quantity: 0 })
    expect(checkoutRefusal(goods, limitsOf(goods, type, group), 1000)).toBe(refusal)
  },
)

test('a package that a group has no more of gives way, although it is still sold alone', () => {
  const stocks = [{ groups_stock: 0 }, { groups_stock: undefined, stock_num: 0 }, { groups_stock: '' }]
  const skus = stocks.map((stock, index) => createSku({ spec_sku_id: `${index}`, stock_num: 5, ...stock }))
  expect([packageWithStock(skus, '0', 'group'), packageWithStock(skus, '0')]).toEqual(['2', '0'])
})

test('a package without stock gives way to the next', () => {
  const skus = [0, 0, 3].map((stock_num, index) => createSku({ spec_sku_id: `${index}`, stock_num }))
  expect([
    packageWithStock(skus, '0'),
    packageWithStock(skus, '2'),
    packageWithStock(skus.slice(0, 2), '1'),
  ]).toEqual(['2', '2', '1'])
})

test.each([
  [{}, { limit_buy: 10, surplus_quantity: '0' }, '购买数量已达上限'],
  [{}, { limit_buy: 10 }, ''],
  [{ effect: 10, validity: 30, validity_starttime: [0, 999] }, {}, '当前商品已过期'],
  [{ effect: 10, validity: 30, validity_starttime: undefined }, {}, ''],
  [{ effect: 10, validity: 30, validity_starttime: [0, 1001] }, {}, ''],
  [{}, { limit_buy: 20, surplus_quantity: 0 }, ''],
])('the checkout of %j, limited by %j, refuses: %s', (goods, limits, refusal) => {
  expect(checkoutRefusal(createGoods(goods), limits, 1000)).toBe(refusal)
})
