import { expect, test } from 'vitest'
import { ledgerRow } from './ledger'

test.each([
  [{ types: 3, update_money: '-20' }, '-20', '后台充值'],
  [{ types: '3', update_money: 20 }, '+20', '后台充值'],
  [{ types: 1, update_money: '20', explain: '签到' }, '+20', '签到'],
  [{ types: '2', update_money: '-20', explain: '' }, '-20', '后台扣款'],
  [{ types: 1 }, '', '后台充值'],
])('the movement %j reads %s, %s', (record, amount, explain) => {
  expect(ledgerRow(record)).toMatchObject({ amount, explain })
})
