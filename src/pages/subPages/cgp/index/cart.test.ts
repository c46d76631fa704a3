import { expect, test } from 'vitest'
import type { CgpCartRow } from '@/store/modules/cgp'
import { checkoutLink, variantOf } from './cart'

const row = (given: Partial<CgpCartRow>): CgpCartRow => ({
  goods_id: 12,
  goods_sku_id: 0,
  goods_num: 2,
  ...given,
})

test.each<[string, CgpCartRow[], string | undefined]>([
  ['both rows', [row({}), row({ goods_id: 13, goods_sku_id: '4_7' })], '["12_0","13_4_7"]'],
  ['only what can be ordered now', [row({ tip: '今天已截单' }), row({ goods_id: 13 })], '["13_0"]'],
  ['also goods without variants', [row({ goods_sku_id: undefined })], '["12_"]'],
  ['nothing that the back end doesn’t know yet', [row({}), { goods_id: 9, goods_num: 1 }], '["12_0"]'],
  ['nothing that was taken out', [row({ goods_num: '0' })], undefined],
])('the checkout gets %s', (_, goods_rows, keys) => {
  const query = `transport_type=40&cart_indexes=${keys}&isCart=1&is_express=1&order_type=1&cgp=1`
  expect(checkoutLink({ goods_rows })).toBe(keys ? `pages/subPages/flow/checkout?${query}` : '')
})

test.each<[string, Partial<CgpCartRow>, string[], unknown]>([
  ['held', { goods_sku_id: 7 }, ['0', '7'], ['7', '7.00']],
  ['held, which the list lacks', { goods_sku_id: '7', goods_price: '6.50' }, ['0', '3'], ['7', '6.50']],
  ['held, of goods that have only one', { goods_sku_id: '0' }, [''], ['0', '.00']],
  ['first, while nothing is known of the cart', { goods_sku_id: undefined }, ['3', '7'], ['3', '3.00']],
  ['first, if other goods are held', { goods_id: 13, goods_sku_id: '7' }, ['0', '7'], ['0', '0.00']],
])('a tap means the variant that is %s', (_, held, offered, expected) => {
  const sku = offered.map((id) => ({ spec_sku_id: id, goods_price: `${id}.00`, stock_num: 9 }))
  const found = variantOf({ goods_rows: [row(held)] }, { goods_id: '12', goods_name: '蜜橘', sku })
  expect([found.spec_sku_id, found.goods_price]).toEqual(expected)
})
