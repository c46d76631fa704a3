import { expect, test } from 'vitest'
import { faceValue, rechargeFault, TYPED } from './recharge'

test.each([
  [0, 0, '充值金额需大于0.01'],
  [0, 100, ''],
  [TYPED, 0, '请输入充值金额'],
  [TYPED, '', '充值金额需大于0.01'],
  [TYPED, '0.01', '充值金额需大于0.01'],
  [TYPED, '0.02', ''],
  [TYPED, '1.2.3', '充值金额需大于0.01'],
])('plan %s with the amount %j says "%s"', (chosen, amount, fault) => {
  expect(rechargeFault(chosen, amount)).toBe(fault)
})

test('what a plan brings is counted in whole cents', () => {
  expect(faceValue({ balance: '19.9', money: '0.2' })).toBe(20.1)
})
