import { expect, test } from 'vitest'
import { fitsCart, mayEnterCart } from './cartRule'

const PAST = { effect: 10, validity: 30, validity_starttime: [0, 1] }

test.each<[string, object, boolean]>([
  ['a row that says nothing of itself', {}, true],
  ['goods without any of it', { free_id: -1, step_price: [], gift: '', is_meal: '0', is_open_sale: 0 }, true],
  ['what is eaten in a restaurant', { transport_type: 100 }, true],
  ['a ticket, which has a day and a holder', { transport_type: 60 }, false],
  ['a top-up, which has a number', { transport_type: '70' }, false],
  ['a room', { transport_type: 80 }, false],
  ['a scenic spot', { transport_type: 90 }, false],
  ['a trip', { transport_type: '110' }, false],
  ['an appointment', { is_reservation: 1 }, false],
  ['packages', { is_meal: 1 }, false],
  ['a price that rises with the count', { step_price: [{}] }, false],
  ['such a price, as lists tell it', { is_step_price: '1' }, false],
  ['a bag of gifts', { gift: [{}] }, false],
  ['a free bill, whose campaign a cart forgets', { free_id: 801 }, false],
  ['a sale that opens later', { is_open_sale: 2 }, false],
  ['a last day that has passed', PAST, false],
])('a cart takes %s: %j → %s', (_, goods, fits) => {
  expect(fitsCart(goods)).toBe(fits)
})

test('goods of a sale are bought on their own page, where they cost less', () => {
  expect([0, '', '1', 4].map((sale_type) => mayEnterCart({ sale_type }))).toEqual([true, true, false, false])
})
