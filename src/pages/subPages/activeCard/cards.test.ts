import { expect, test } from 'vitest'
import { canBeActivated, cardState, mostCards, totalOf } from './cards'

test.each([
  [{ item_num: 5, purchase_limit: -1 }, 5],
  [{ item_num: '5', purchase_limit: '2' }, 2],
  [{ item_num: 9, purchase_limit: '10' }, 9],
  [{ item_num: 5 }, 5],
  [{}, 0],
])('of %j one purchase takes at most %i', (card, most) => {
  expect(mostCards(card)).toBe(most)
})

test('an amount has whole cents', () => {
  expect([totalOf('19.90', 3), totalOf(undefined, 2)]).toEqual(['59.70', '0.00'])
})

test('only a card that says so waits for its activation', () => {
  const states = [0, '0', 1, 2, '', undefined]
  expect(states.map((status) => canBeActivated({ status }))).toEqual([true, true, true, false, false, false])
})

test.each([
  [{ order_status: 30, status: 1 }, '已绑定'],
  [{ order_status: 10, status: 0 }, ''],
  [{ order_status: 30, is_has_refund: '0', status: '0' }, '未绑定'],
  [{ order_status: 30, is_has_refund: 3, status: 0 }, '退款失败'],
  [{ order_status: 30, is_has_refund: 3, refund_reject_reason: '已转赠' }, '已转赠'],
])('an order of %j shows "%s"', (order, text) => {
  expect(cardState({ id: 1, ...order })).toBe(text)
})
