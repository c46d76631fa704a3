import { expect, test } from 'vitest'
import type { ParkingOrder } from './api'
import { isSettled, movementOf, priceOf, stateOf, stateText } from './states'

const order = (given: ParkingOrder = {}): ParkingOrder => ({
  status: '2',
  pay_status: 10,
  order_status: [
    { value: '0', text: '已预约' },
    { value: '1', text: '已入场' },
  ],
  stay_time: '40分钟',
  parking_fee: { free_hours: '2' },
  store: { after_pay_expire: 20 },
  ...given,
})

test.each<[ParkingOrder, string, string, string]>([
  [{}, '已入场', '已入场', '2小时内离场免费'],
  [{ total_price: '10.00' }, '已入场', '已入场', '停放时间：40分钟'],
  [{ parking_fee: { free_hours: '0' } }, '已入场', '已入场', '停放时间：40分钟'],
  [{ parking_fee: undefined, stay_time: undefined }, '已入场', '已入场', ''],
  [{ pay_status: { value: '20' } }, '已支付(请尽快离场)', '已支付', '请在支付后20分钟内离场'],
  [{ pay_status: 20, leave_status: '1' }, '已支付(已超时)', '已支付', '支付凭证已失效，请补齐费用后离场'],
  [{ pay_status: 20, status: 3, order_status: [{ value: 1, text: '已完成' }] }, '已离场', '已完成', ''],
  [{ status: 7, order_status: undefined }, '7', '', ''],
  [{ status: undefined, order_status: undefined }, '', '', ''],
])('%o reads "%s" in a list, "%s" and "%s" on its page', (given, inList, state, hint) => {
  expect([stateText(order(given)), ...stateOf(order(given))]).toEqual([inList, state, hint])
})

test('the row tells where the car is', () => {
  const [start, end] = ['08:00', '10:00'].map((time) => Date.parse(`2026-05-01T${time}+08:00`))
  const booked = { book_start_time: String(start / 1000), book_end_time: end }
  expect(movementOf(booked)).toBe('05-01 08:00~10:00预约')
  const begin_time = new Date(2026, 4, 1, 8, 5).getTime()
  expect(movementOf({ ...booked, begin_time })).toBe('2026-05-01 08:05:00入场')
  expect(movementOf({ ...booked, begin_time, end_time: '刚刚' })).toBe('刚刚离场')
  expect(movementOf({ begin_time: '0' })).toBe('')
})

test.each<[ParkingOrder, ParkingOrder['pay_price']]>([
  [{ pay_status: 10, pay_price: '0.00', total_price: '15.00' }, '15.00'],
  [{ pay_status: '20', pay_price: '0.00', total_price: '15.00' }, '0.00'],
  [{ pay_status: 20, pay_price: '9.00', total_price: '15.00' }, '9.00'],
  [{ pay_status: 10, pay_price: 0, total_price: '0.00' }, '0.00'],
  [{ pay_price: '', total_price: 0 }, undefined],
  [{ pay_price: '0.00', total_price: '300.00', coupon_price: '250.00' }, '50.00'],
  [
    { pay_price: 0, parking_fee: { total_price: 18 }, coupon_price: 5, integral_rebate_money: '2.50' },
    '10.50',
  ],
  [{ pay_price: '0.00', total_price: '30.00', coupon_price: '50.00' }, '0.00'],
  [{ pay_price: '9.00', total_price: '15.00', coupon_price: '6.00' }, '9.00'],
  [
    { pay_status: 10, pay_price: '0.00', total_price: '0.00', parking_fee: { total_price: '18.00' } },
    '18.00',
  ],
  [{ pay_status: 20, leave_status: 1, pay_price: '9.00', parking_fee: { total_price: 6 } }, 6],
  [
    { pay_status: 20, status: 3, leave_status: 1, pay_price: '9.00', parking_fee: { total_price: 6 } },
    '9.00',
  ],
])('%o costs %s', (given, price) => {
  expect(priceOf(given)).toBe(price)
})

test.each<[ParkingOrder, boolean | undefined]>([
  [{ pay_status: 20, app_show_button: [] }, true],
  [{ pay_status: 20, status: 3 }, true],
  [{ status: '0' }, true],
  // Without its buttons nobody knows whether the rest is owed.
  [{ pay_status: 20 }, undefined],
  [{ pay_status: 20, leave_status: 1, app_show_button: [] }, undefined],
  [{ pay_status: 20, leave_status: 1, app_show_button: [{ event: 'pay', text: '', value: '1' }] }, false],
])('%o is settled: %s', (given, answer) => {
  expect(isSettled(order(given))).toBe(answer)
})
