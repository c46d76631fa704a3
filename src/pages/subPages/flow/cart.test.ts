import { expect, test } from 'vitest'
import type { CartRow } from '@/components/cart/api'
import { tabsOf } from '@/components/cart/tabs'
import { KINDS } from '@/components/goods/kinds'
import { cartTabs, changedRow, isOut, purchaseOf, toggleAll, totalOf } from './cart'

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
  [cart, false, '70:1 30:2 20:3 50:4'],
  [cart, true, '50:4'],
  [{ ...cart, self_state: 0, express_state: '20' }, false, '70:1 50:4'],
  [{ ...cart, cart_num: ['0', 0, '3', 0] }, false, '20:3'],
  [{ ...cart, cart_num: { 2: 3 } }, false, '20:3'],
  [{}, false, ''],
])('a cart of %j has tabs', (answer, isCommunity, tabs) => {
  const shown = cartTabs(answer, isCommunity).map(({ id, num }) => `${id}:${num}`)
  expect(shown.join(' ')).toBe(tabs)
})

test.each([
  [{ transport_type: 10, isexpress: 1 }, ['70']],
  [{ iszt: 1, isexpress: '1', run_errands: 0 }, ['30', '20']],
])('a row of %j stands under %j', (fields, kinds) => {
  expect(tabsOf(row(fields))).toEqual(kinds)
})

test.each<[Partial<CartRow>, boolean]>([
  [{ goods_sku: { stock_num: '0' } }, true],
  [{ goods_sku: null, spec_type: '20' }, true],
  [{ goods_sku: { stock_num: 9 } }, false],
  // Nobody says so.
  [{ goods_sku: null }, false],
  [{ goods_sku: { stock_num: '' } }, false],
])('whether a row of %j is sold out', (fields, isSoldOut) => {
  expect(isOut(row(fields))).toBe(isSoldOut)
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
  ['20', false, { kind: KINDS.online, hasParcel: true, hasPickUp: false, isCourier: false }],
  ['30', false, { kind: KINDS.inStore, hasParcel: false, hasPickUp: true, isCourier: false }],
  ['50', false, { kind: KINDS.online, hasParcel: false, hasPickUp: false, isCourier: true }],
  ['50', true, { kind: KINDS.online, isCourier: true }],
  ['20', true, { kind: KINDS.community, isCourier: false }],
])('what is bought in tab %s is told', (tab, isCommunity, terms) => {
  const rows = [row(), row({ goods_id: 5, goods_sku_id: undefined, is_member_price: '1' })]
  expect(purchaseOf(rows, tab, isCommunity)).toMatchObject({
    ...terms,
    rows: ['4_11_21', '5_'],
    membership: 'member_goods',
  })
})
