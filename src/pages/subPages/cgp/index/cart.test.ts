import { expect, test } from 'vitest'
import type { CgpCartRow } from '@/store/modules/cgp'
import { checkoutLink } from './cart'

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
