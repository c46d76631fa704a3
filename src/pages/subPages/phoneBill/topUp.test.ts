import { expect, test } from 'vitest'
import type { TopUpSetting } from './api'
import { topUpState } from './orderStates'
import { discountOf, faultOf, kindsOf } from './topUp'

const faces = (values: number[], closed: number[] = []) =>
  values.map((value) => ({ value, is_open: closed.includes(value) ? 0 : '1' }))

const setting: TopUpSetting = {
  recharge_type: [2, 1],
  face_values: { fast: faces([10, 30, 50, 100], [10]), slow: faces([50, 100]) },
}

test('kinds stand in the order of the operator, with what is on sale', () => {
  const kinds = kindsOf(setting).map(({ title, values }) => [title, values.map(({ value }) => value)])
  expect(kinds).toEqual([
    ['慢充', [50, 100]],
    ['快充', [30, 50, 100]],
  ])
  expect(kindsOf(null)).toEqual([])
})

test.each([
  [{ vip_coupon_money: 1.1, coupon_price: 2.2 }, '3.3'],
  [{ vip_coupon_money: '1.50', coupon_price: '3.00' }, '4.5'],
  [{ coupon_price: 3 }, '0.00'],
  [{ vip_coupon_money: '0.00', coupon_price: 0 }, '0.00'],
])('a quote with %j saves %s', (quote, discount) => {
  expect(discountOf(quote)).toBe(discount)
})

test.each([
  ['', 50, '1', '请填写手机号'],
  ['15412345678', 50, '1', '手机号码格式不正确'],
  ['14712345678', '', '', '请选择充值金额'],
  ['14712345678', 50, '', '请选择快充或者慢充'],
  ['19912345678', 50, '2', ''],
])('%s with %s yuan and kind "%s" says "%s"', (mobile, amount, recharge_type, fault) => {
  expect(faultOf({ mobile, amount, recharge_type })).toBe(fault)
})

test.each([
  [1, '20', '等待充值'],
  ['1', 10, '未充值'],
  ['4', 20, '充值中'],
  [9, 20, ''],
])('a top-up in state %s, paid %s, reads "%s"', (recharge_status, pay_status, text) => {
  expect(topUpState({ order_no: 1, recharge_status, pay_status }).text).toBe(text)
})
