import { expect, test } from 'vitest'
import { faceValue, rechargeFault } from './recharge'

test.each([
  [false, 0, '充值金额需大于0.01'],
  [false, 100, ''],
  [true, 0, '请输入充值金额'],
  [true, '', '充值金额需大于0.01'],
  [true, '0.01', '充值金额需大于0.01'],
  [true, '0.02', ''],
  [true, '1.2.3', '充值金额需大于0.01'],
])('typed: %s, the amount %j says "%s"', (isTyping, amount, fault) => {
  expect(rechargeFault(isTyping, amount)).toBe(fault)
})

test('what a plan brings is counted in whole cents', () => {
  expect(faceValue({ balance: '19.9', money: '0.2' })).toBe(20.1)
})
