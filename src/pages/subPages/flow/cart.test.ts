import { expect, test } from 'vitest'
import type { CartRow } from '@/components/cart/api'
import { cartTabs, changedRow, checkoutKeys, countOnLoad, kindsOfRow, toggleAll, totalOf } from './cart'

const row = (given: Partial<CartRow> = {}): CartRow => ({
  goods_id: 4,
  goods_sku_id: '11_21',
  goods_name: '',
  goods_sku: { stock_num: 9 },
  goods_price: '19.90',
  total_num: 1,
  total_price: '19.90',
  transport_type: '20',
  checked: true,
  ...given,
})

const cart = { cart_num: [1, 2, 3, 4], self_state: '1', express_state: 10 }

test.each([
  [cart, false, '70 30 20 50', 6],
  [cart, true, '50', 0],
  [{ ...cart, self_state: 0, express_state: '20' }, false, '70 50', 1],
  [{ ...cart, cart_num: ['0', 0, '3', 0] }, false, '20', 3],
  [{ ...cart, cart_num: { 2: 3 } }, false, '20', 3],
  [{}, false, '', 0],
])('a cart of %j has tabs', (answer, isCommunity, ids, count) => {
  const tabs = cartTabs(answer, isCommunity)
  expect([tabs.map(({ id }) => id).join(' '), countOnLoad(tabs)]).toEqual([ids, count])
})

test.each([
  [{ transport_type: 10, isexpress: 1 }, ['70']],
  [{ iszt: 1, isexpress: '1', run_errands: 0 }, ['30', '20']],
])('a row of %j stands under %j', (fields, kinds) => {
  expect(kindsOfRow(row(fields))).toEqual(kinds)
})

test('sums stay whole', () => {
  const rows = [row({ total_price: '0.10' }), row({ total_price: '0.20' })]
  expect(totalOf(rows)).toBe('0.30')
  expect(changedRow(row(), 3)).toEqual({ total_num: 3, total_price: '59.70' })
})

test('"all" chooses the rest first', () => {
  const rows = [row(), row({ checked: false })]
  toggleAll(rows)
  expect(rows.every(({ checked }) => checked)).toBe(true)
  toggleAll(rows)
  expect(rows.some(({ checked }) => checked)).toBe(false)
})

test.each([
  ['20', false, { transport_type: 20, is_express: 1, is_zt: 0, is_city: 0 }],
  ['30', false, { transport_type: 10, is_express: 0, is_zt: 1, is_city: 0 }],
  ['50', false, { transport_type: 20, is_express: 0, is_zt: 0, is_city: 1 }],
  ['50', true, { transport_type: 20, is_city: 1 }],
  ['20', true, { transport_type: 40, is_city: 0 }],
])('the checkout of kind %s is told', (kind, isCommunity, keys) => {
  const rows = [row(), row({ goods_id: 5, is_member_price: '1' })]
  const cart_indexes = '["4_11_21","5_11_21"]'
  expect(checkoutKeys(rows, kind, isCommunity)).toMatchObject({
    ...keys,
    cart_indexes,
    goods_type: 'member_goods',
  })
})
