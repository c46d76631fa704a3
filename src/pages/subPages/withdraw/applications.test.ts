import { expect, test } from 'vitest'
import { accountOf, rowOf } from './applications'

test.each([
  [
    { pay_type: 10, money: '100.00', commission: '0.60', apply_status: 10 },
    '99.40',
    '0.60',
    '预计到账',
    '审核中',
  ],
  [
    { pay_type: 20, money: '20.00', commission: '0.00', apply_status: '20' },
    '20.00',
    '',
    '预计到账',
    '审核通过',
  ],
  [{ pay_type: 30, money: '50.00', commission: '0.30', apply_status: 30 }, '49.70', '0.30', '', '申请驳回'],
  [{ money: '50.00', apply_status: 40 }, '50.00', '', '实际到账', '已打款'],
  [{}, '0.00', '', '实际到账', '已打款'],
])('%j reads %s', (application, amount, fee, arrival, state) => {
  expect(rowOf(application)).toMatchObject({ amount, fee, arrival, state })
})

test.each([
  [{ pay_type: '10', bank_card: '6217' }, '微信', ''],
  [{ pay_type: 20, alipay_account: '138' }, '支付宝', '138'],
  [{ pay_type: 30, bank_card: '6217', alipay_account: '138' }, '银行卡', '6217'],
])('the account of %j', (application, channel, account) => {
  expect(accountOf(application)).toEqual({ channel, account })
})
