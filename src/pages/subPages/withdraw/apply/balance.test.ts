import { expect, test } from 'vitest'
import { incomeOf, isAllowed, wholeBalance, withdrawalOf } from './balance'

test.each([
  ['10', true],
  ['5000', true],
  ['123.45', true],
  ['9.99', false],
  ['5000.01', false],
  ['', false],
  ['1.2.3', false],
  ['20元', false],
  ['1e3', false],
])('"%s" may be withdrawn: %s', (amount, isRight) => {
  expect(isAllowed(amount)).toBe(isRight)
})

test.each([
  ['123.4', '123.40'],
  ['5000.00', '5000.00'],
  [6200, '5000'],
  ['-50.00', '0.00'],
  [undefined, '0.00'],
])('of a balance of %s, %s can go at once', (balance, amount) => {
  expect(wholeBalance(balance)).toBe(amount)
})

test('movements without a name or an amount can be read', () => {
  expect(incomeOf({}).amount).toBe('+0.0')
  const waiting = { title: '申请提现', amount: '0.0', state: '待审核', arrived: undefined }
  expect(withdrawalOf({ withdrawal_status: 2 })).toMatchObject(waiting)
  expect(withdrawalOf({ withdrawal_status: '4', balance: '50.00' }).arrived).toBe('50.00')
})
