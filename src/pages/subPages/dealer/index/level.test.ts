import { expect, test } from 'vitest'
import { commissionRows } from './level'

test.each([
  [{ leave_commission_1: 5, leave_commission_2: 0, dealer_money_type: '20' }, ['一级佣金 5元']],
  [
    { leave_commission_1: 5, leave_commission_3: '2', dealer_money_type: 10 },
    ['一级佣金比例 5%', '三级佣金比例 2%'],
  ],
  [{ leave_commission_1: '', leave_commission_2: '4.5' }, ['二级佣金比例 4.5%']],
])('a level with %j pays %j', (detail, rows) => {
  expect(commissionRows(detail).map(({ label, value }) => `${label} ${value}`)).toEqual(rows)
})
