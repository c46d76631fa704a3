import { expect, test } from 'vitest'
import { emptyForm, feeOf, isComplete, standing, toApplication } from './form'

test.each([
  ['an anchor of the operator', { live_room_cost: '50', live_actor_cost: '30' }, 0, '80.00'],
  ['an anchor of its own', { live_room_cost: '50', live_actor_cost: '30' }, 1, '50.00'],
  ['fractions', { live_room_cost: 0.1, live_actor_cost: '0.2' }, 0, '0.30'],
  ['no price for the anchor', { live_room_cost: '50' }, 0, '50.00'],
  ['rooms at 0.00', { live_room_cost: '0.00', live_actor_cost: '30' }, 1, '0.00'],
  ['no price for the room', { live_actor_cost: '30' }, 1, ''],
  ['applications free of charge', { open_pay: 0, live_room_cost: '50' }, 0, ''],
])('the fee with %s', (_, setting, anchor, fee) => {
  expect(feeOf({ open_pay: '1', ...setting }, anchor)).toBe(fee)
})

test('an application is complete with all its texts and both times, which are sent in milliseconds', () => {
  const texts = { apply_user_name: '林小满', notes: '新品', anchor_name: '满满', anchor_wechat: 'man' }
  const form = { ...emptyForm(), ...texts, start: '2026-12-24 19:00', anchor: 1 }
  expect(isComplete(form)).toBe(false)
  form.end = '2026-12-24 21:00'
  expect(isComplete(form)).toBe(true)
  expect(isComplete({ ...form, notes: ' ' })).toBe(false)
  const start = Date.parse('2026-12-24T19:00+08:00')
  expect(toApplication(form, 2)).toMatchObject({
    bus_id: 2,
    type: 2,
    start_time: start,
    end_time: start + 2 * 3600 * 1000,
  })
})

test.each([
  [{ status: 2, pay_price: '80.00', pay_status: 20 }, '待审核', '已付款：80.00元', false],
  [{ status: '4', pay_price: '80.00', pay_status: '20' }, '驳回', '已付款：80.00元', true],
  [{ status: 4, pay_price: '0.00', pay_status: 20 }, '驳回', '', false],
  [{ status: 1, pay_price: 0 }, '通过', '', false],
])('the record %j', (room, state, payment, isPaidBack) => {
  expect(standing(room)).toMatchObject({ state, payment, isPaidBack })
})
