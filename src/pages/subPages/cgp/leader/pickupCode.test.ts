/*
 * Checks how scanned texts become a user id and an order id, and how the hand-over page gets them.
 * A text that is read but names nobody must give two empty ids, while one that is no code at all
 * gives undefined.
 */
import { expect, test } from 'vitest'
import { buyerOf, handoverRoute, readPickupCode } from './pickupCode'

const code = (order_id: string, user_id: string) => ({ order_id, user_id })

// A bare 4711 or null parses as JSON without being a record, hence the empty ids; Guten Tag does
// not parse. The third link is encoded as a whole, on top of its encoded scene.
test.each([
  ['https://shop.test/pickup?scene=a%3D12%26b%3D34', code('12', '34')],
  ['https://shop.test/pickup?x=1&scene=b%3D34', code('', '34')],
  ['https%3A%2F%2Fshop.test%2Fpickup%3Fscene%3Da%253D12%2526b%253D34', code('12', '34')],
  [`https://shop.test/pickup?scene=${btoa('{"a":12,"b":34}')}`, code('12', '34')],
  ['scene=%', code('', '')],
  ['https://shop.test/?order_id=12&user_id=34', code('12', '34')],
  ['https://shop.test/?user_id=34', code('', '34')],
  ['https%3A%2F%2Fshop.test%2F%3Forder_id%3D12', code('12', '')],
  ['{"order_id":12,"user_id":"34"}', code('12', '34')],
  ['{"table":4}', code('', '')],
  ['4711', code('', '')],
  ['null', code('', '')],
  ['Guten Tag', undefined],
])('the code %s', (text, expected) => {
  expect(readPickupCode(text)).toEqual(expected)
})

// The & inside 3&4 has to travel as %26, or the id would end at it. A plain order_id of 13 wins
// over the scene's 12, which in turn wins over its o of 11.
test('the hand-over page hears whose goods they are, and reads a scene of its own', () => {
  expect(handoverRoute(code('', '3&4'))).toBe('pages/subPages/cgp/selectgoods/selectgoods?user_id=3%264')
  expect(buyerOf({ user_id: '3%264' })).toEqual(code('', '3&4'))
  expect(buyerOf({ scene: 'o%3D12%26user_id%3D34' })).toEqual(code('12', '34'))
  expect(buyerOf({ scene: 'o=11&order_id=12', order_id: '13' })).toEqual(code('13', ''))
})
