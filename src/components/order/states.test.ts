import { expect, test } from 'vitest'
import type { Order, OrderGoods } from './api'
import { isOfSeveralMerchants, maskCode, payTimeLeft, sortCodes, stateImage } from './states'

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
  [{ is_closed: { value: 1 }, pay_status: { value: 10 } }, 'yiguanbi'],
  [{ pay_status: 10 }, 'daifukuan'],
  [{ express_type: '3' }, 'daishiyong'],
  [{}, 'daifahuo'],
  [{ delivery_status: { value: 20 } }, 'daishouhuo'],
  [{ delivery_status: 20, receipt_status: 20 }, 'yiwancheng'],
])('a paid order with %j shows %s', (given, name) => {
  const paid = { order_id: 1, goods: [], pay_status: 20, delivery_status: 10, receipt_status: 10 }
  expect(stateImage({ ...paid, ...given })).toBe(`static/images/order/${name}.png`)
})

test.each<[string, Partial<OrderGoods>, Partial<Order>, boolean]>([
  ['goods of another merchant', { bus_id: 3 }, {}, true],
  ['the operator’s', { bus_id: '0' }, {}, true],
  ['another merchant’s gift', { bus_id: 3, is_give: 1 }, {}, false],
  ['what neighbours buy of another one', { bus_id: 3 }, { express_type: '5' }, false],
  ['more of the same merchant', { bus_id: '2' }, {}, false],
])('whether a cart with %s is split', (_, row, more, isSplit) => {
  const goods = [{ bus_id: 2 }, row] as OrderGoods[]
  expect(isOfSeveralMerchants({ goods, ...more } as Order)).toBe(isSplit)
})
