import { expect, test } from 'vitest'
import type { Order } from './api'
import { maskCode, payTimeLeft, sortCodes, stateImage } from './states'

const status = (value: number) => ({ value })

const order = (given: Partial<Order> = {}): Order => ({
  order_id: 1,
  goods: [],
  express_type: 1,
  is_refund: 10,
  groups_group_id: 0,
  validity_status: status(0),
  pay_status: status(20),
  delivery_status: status(10),
  receipt_status: status(10),
  after_sale_minutes: 7,
  ...given,
})

const RECEIVED = { receipt_status: status(20), delivery_status: status(20) }

test('codes that can still be used come first, the others in their order', () => {
  const sorted = sortCodes(
    [1, 0, 2, 0].map((check_status, vercode_id) => ({ vercode_id, check_status, is_refund: 0 })),
  )
  expect(sorted.map(({ vercode_id: id }) => id)).toEqual([1, 3, 0, 2])
})

test('merchants see parts of a code', () => {
  expect([
    maskCode('123456789012', true),
    maskCode('123456789012', false),
    maskCode(123456789012, true),
    maskCode(undefined, true),
  ]).toEqual(['123***789', '123456789012', '123***789', ''])
})

test.each([
  [59.9, '59秒'],
  [60, '1分钟0秒'],
  [3700, '61分钟40秒'],
])('%s seconds to pay read %s', (seconds, text) => {
  expect(payTimeLeft(seconds)).toBe(text)
})

test.each<[Partial<Order>, string]>([
  [{ is_closed: status(1), pay_status: status(10) }, 'yiguanbi'],
  [{ pay_status: 10 }, 'daifukuan'],
  [{ express_type: '3' }, 'daishiyong'],
  [{}, 'daifahuo'],
  [{ delivery_status: status(20) }, 'daishouhuo'],
  [RECEIVED, 'yiwancheng'],
])('an order with %j shows %s', (given, name) => {
  expect(stateImage(order(given))).toBe(`static/images/order/${name}.png`)
})
