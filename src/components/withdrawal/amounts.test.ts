import { expect, test } from 'vitest'
import { amountFault, feeOf } from './amounts'

test.each([
  ['0', '最低提现额度为1元'],
  ['0.5', '最低提现额度为1元'],
  ['01', '请输入合法数字,最多两位小数'],
  ['1.234', '请输入合法数字,最多两位小数'],
  ['12.', '请输入合法数字,最多两位小数'],
  ['1.2.3', '请输入合法数字,最多两位小数'],
  ['1', ''],
  ['268.50', ''],
  ['268.51', '最高提现额度为268.50元'],
])('withdrawing %s says "%s"', (amount, fault) => {
  expect(amountFault(amount, { least: 1, balance: '268.50' })).toBe(fault)
})

test('nobody withdraws nothing where there is no least amount', () => {
  expect(amountFault('0.00', { least: 0, balance: '0.00' })).toBe('请输入提现金额')
})

test('one withdrawal goes no further than 5000', () => {
  const limits = { least: 10, balance: '9000.00' }
  expect(amountFault('5000', limits)).toBe('')
  expect(amountFault('5000.01', limits)).toBe('最高提现额度为5000元')
})

test.each([
  ['100', '0.6', 60],
  ['57.50', '0.60', 35],
  ['', 0.6, 0],
  ['1.2.3', 0.6, 0],
  ['100', undefined, 0],
])('the fee for %s at %s percent is %s cents', (amount, rate, fee) => {
  expect(feeOf(amount, rate)).toBe(fee)
})
