import { expect, test } from 'vitest'
import type { Order, OrderGoods } from '@/components/order/api'
import { deadlineText, readOrder } from './shownOrder'

const NOW = 1_800_000_000
const view = { now: NOW * 1000, isFreeBill: false, isFinal: false, isMerchant: false }
const status = (value: number) => ({ value })
const order = (given: Partial<Order> = {}, row: Partial<OrderGoods> = {}): Order => ({
  order_id: 1,
  pay_status: status(20),
  validity_status: status(0),
  is_closed: status(0),
  goods: [{ goods_id: 1, ...row }],
  ...given,
})

test('times become texts, and codes are used at the stores by whom the goods are for', () => {
  const stores = [{ id: 1, bus_id: 1, name: '武林店' }]
  const answer = order(
    {
      express_type: '3',
      createtime: NOW,
      pay_time: String(NOW),
      delivery_time: 0,
      receipt_time: '0',
      merchat: { store: stores },
    },
    { name: '安娜', mobile: '138' },
  )
  const shown = readOrder(answer, view)
  expect(shown.create_time).toMatch(/^2027-01-15 \d\d:\d\d:\d\d$/)
  expect(shown.pay_time).toBe(shown.create_time)
  expect([shown.delivery_time, shown.receipt_time]).toEqual(['', ''])
  expect(shown.store).toEqual({ name: '安娜', phone: '138', detail: stores })
})

test('an order that brings its time as a text shows it', () => {
  expect(readOrder(order({ create_time: '2026-12-30 07:05' }), view).create_time).toBe('2026-12-30 07:05')
})

test.each<[string, Partial<Order>, OrderGoods['goods'], Partial<typeof view>, number]>([
  ['its partner decides', { ticket: { ticket_refund_status: '1' } }, {}, {}, 1],
  ['its partner says nothing', { ticket: null, is_refund: 20 }, {}, {}, -1],
  ['never taken back', { ticket: { ticket_refund_status: 1 } }, { after_sales: 10 }, {}, -1],
  ['the merchant looks', { ticket: { ticket_refund_status: 1 } }, {}, { isMerchant: true }, -1],
  ['for free', { ticket: { ticket_refund_status: 1 } }, {}, { isFreeBill: true }, -1],
])('after-sales of a ticket: %s', (_, given, goods, seen, state) => {
  const answer = order({ express_type: 1, ...given }, { goods: { transport_type: 60, ...goods } })
  expect(readOrder(answer, { ...view, ...seen }).goods[0].refund_status).toBe(state)
})

const code = (end_time?: number | string) => ({ vercode_id: 1, check_status: 0, is_refund: 0, end_time })
const USABLE = { express_type: 3, is_abnormal: 2, vercode: [code('-1')] }

test.each<[Partial<Order>, string | RegExp]>([
  [{ pay_status: status(10), order_status: '10', payEndTime: NOW }, '剩5秒自动关闭'],
  [{ pay_status: status(10), order_status: 10, payEndTime: 0 }, ''],
  [USABLE, '到期时间: 永久有效'],
  [{ ...USABLE, vercode: [code(NOW)] }, /^到期时间: 2027-01-15 /],
  [{ ...USABLE, vercode: [code()] }, ''],
  [{ ...USABLE, is_abnormal: 1 }, ''],
  [{ ...USABLE, validity_status: status(1) }, ''],
  [{ ...USABLE, groups_id: 4, group_status: 2 }, ''],
  [{ ...USABLE, goods: [{ goods_id: 1, goods: { transport_type: 60 } }] }, ''],
])('the banner of an order with %j says "%s"', (given, text) => {
  expect(deadlineText(order(given), '5秒')).toEqual(
    typeof text === 'string' ? text : expect.stringMatching(text),
  )
})
