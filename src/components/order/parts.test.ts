import { expect, test } from 'vitest'
import type { Order, OrderCode, OrderGoods } from './api'
import { codeText, refundState, type RefundState, type RefundView } from './parts'

const DAY = 24 * 60 * 60
const NOW = 1_800_000_000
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

const codes = (...states: [refund: number, check: number][]) =>
  states.map(([is_refund, check_status], index) => ({ vercode_id: index, is_refund, check_status }))

const row = (goods: OrderGoods['goods'] = {}, refund?: number): OrderGoods => ({
  goods_id: 1,
  goods: { after_sales: 20, ...goods },
  ...(refund && { refund: { status: refund } }),
})

const RECEIVED = { receipt_status: status(20), delivery_status: status(20) }
const CODES = { express_type: 3 }
const RULE = { after_sales_detail: { status: 20, alow_day: 1, alow_house: 12 }, validity: 30 }

const VIEW: RefundView = { now: NOW * 1000, isFreeBill: false, isFinal: false, isMerchant: false }

test.each<[string, Partial<Order>, OrderGoods, number]>([
  ['not yet sent', {}, row(), 1],
  ['on its way', { delivery_status: status(20) }, row(), -1],
  ['received, within the days', { ...RECEIVED, receipt_time: NOW - 7 * DAY + 1 }, row(), 1],
  ['received, too long ago', { ...RECEIVED, receipt_time: NOW - 7 * DAY }, row(), -1],
  ['received, nobody knows when', { ...RECEIVED, receipt_time: 0 }, row(), -1],
  ['to be fetched', { express_type: 2 }, row(), 1],
  ['fetched', { ...RECEIVED, express_type: 2, receipt_time: NOW }, row(), -1],
  ['not paid', { pay_status: status(10) }, row(), -1],
  ['a group that still lacks buyers', { groups_group_id: 5, group_status: 2 }, row(), -1],
  ['a complete group', { groups_group_id: 5, group_status: '3' }, row(), 1],
  ['under way', { is_refund: 20 }, row({}, 1), 2],
  ['refused', { is_refund: 20 }, row({}, 2), 1],
  [
    'refused, received too long ago',
    { ...RECEIVED, is_refund: '20', receipt_time: NOW - 7 * DAY },
    row({}, 2),
    1,
  ],
  ['refused, fetched', { ...RECEIVED, is_refund: 20, express_type: 5 }, row({}, 2), 1],
  ['refused, and never taken back', { is_refund: 20 }, row({ after_sales: 10 }, 2), -1],
  ['codes, refused, all used', { ...CODES, is_refund: 20, vercode: codes([0, 1]) }, row({}, 2), -1],
  ['given back', { is_refund: 30 }, row({}, 1), 3],
  ['goods that are never taken back', {}, row({ after_sales: 10 }), -1],
  ['codes, all free', { ...CODES, vercode: codes([0, 0], [0, 0]) }, row(), 1],
  ['codes, all free, used up', { ...CODES, ...RECEIVED, vercode: codes([0, 1]) }, row(), -1],
  ['codes, the only one', { ...CODES, vercode: codes([10, 0]) }, row(), 2],
  ['codes, all of them', { ...CODES, vercode: codes([10, 0], [10, 0], [10, 0]) }, row(), 2],
  ['codes, one under way', { ...CODES, vercode: codes([10, 0], [0, 0], [0, 0]) }, row(), 2],
  ['codes, one given back', { ...CODES, vercode: codes([30, 2], [0, 0], [0, 0]) }, row(), 1],
  ['codes, one refunded that was not used', { ...CODES, vercode: codes([30, 0], [0, 0], [0, 0]) }, row(), 1],
  ['a rule of its own, in time', {}, row({ ...RULE, validity_starttime: [0, (NOW + 1.5 * DAY) * 1000] }), 1],
  ['a rule of its own, too late', {}, row({ ...RULE, validity_starttime: [0, (NOW + DAY) * 1000] }), -1],
  ['a rule of its own, no longer valid', { validity_status: status(1) }, row({ ...RULE, validity: 10 }), -1],
])('after-sales: %s', (_, given, goods, state) => {
  expect(refundState(order(given), goods, VIEW)).toBe(state)
  expect(refundState(order(given), goods, { ...VIEW, isMerchant: true })).toBe(state === 1 ? -1 : state)
})

const code = (is_refund: number, check_status: number, end_time: number | string = -1): OrderCode => ({
  vercode_id: 1,
  is_refund,
  check_status,
  end_time,
})

test.each([
  [code(0, 0, '-1'), '未核销'],
  [code(0, 0, NOW - 1), '已过期'],
  [code(0, 0, ''), '未核销'],
  [code(0, 1, NOW - 1), '已核销'],
  [code(0, 2), '已退款'],
  [code(30, 2), '已退款'],
  [code(30, 0), '已退款'],
  [code(10, 0), '售后中'],
])('a code %j is called %s', (one, text) => {
  expect(codeText(one, NOW * 1000)).toBe(text)
})

test.each<[string, [refund: number, count: number][], [refund: number, check: number][], RefundState[]]>([
  [
    'one is on its way back',
    [
      [1, 1],
      [2, 1],
    ],
    [
      [10, 0],
      [0, 0],
    ],
    [2, 1],
  ],
  [
    'the money for one is back',
    [
      [3, 1],
      [0, 1],
    ],
    [
      [0, 2],
      [0, 0],
    ],
    [3, 1],
  ],
  [
    'one of two pieces is back',
    [
      [3, 2],
      [2, 1],
    ],
    [
      [0, 2],
      [0, 0],
      [0, 0],
    ],
    [1, 1],
  ],
  [
    'one is back, the other used',
    [
      [3, 1],
      [2, 1],
    ],
    [
      [0, 2],
      [0, 1],
    ],
    [3, -1],
  ],
])('different vouchers: %s', (_, rows, states, expected) => {
  const goods = rows.map(([refund, total_num]) => ({ ...row({}, refund), total_num }))
  const vouchers = order({ ...CODES, goods, vercode: codes(...states) })
  expect(goods.map((one) => refundState(vouchers, one, VIEW))).toEqual(expected)
})
