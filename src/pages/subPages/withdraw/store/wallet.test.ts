import { expect, test } from 'vitest'
import { offeredMethods } from '../methods'
import { cardOf, currentMonth, daysToWait, saleOf, withdrawalOf } from './wallet'

test.each([
  [3, '7', 4],
  ['0', '7', 7],
  [7, '7', 0],
  ['7.2', '7.5', 0.3],
  [0, '7', 0],
  ['', '7', 0],
  [undefined, '7', 0],
  [3, '0', 0],
  [3, 7, 0],
])('%s days after a withdrawal, with one in %s days, the wait is %s', (last_time, withdrawal_rate, days) => {
  expect(daysToWait({ last_time, withdrawal_rate })).toBe(days)
})

const bank = { bank_id: 3, bank_name: '杭州银行', bank_num: '6217********2608' }

test.each([
  [['card', 'wechat'], bank, ['wechat', 'card']],
  ['alipay,card', bank, ['alipay', 'card']],
  ['wechat|alipay', bank, ['wechat', 'alipay']],
  ['card', { ...bank, bank_id: '-1' }, []],
  ['card', { ...bank, bank_num: 0 }, []],
  ['card', { ...bank, bank_name: '' }, []],
  [['card', 'alipay'], undefined, ['alipay']],
  [undefined, bank, []],
  [{} as never, bank, []],
])('%j with the account %j offers %j', (enabled, account, ids) => {
  expect((offeredMethods(enabled, cardOf(account)) ?? []).map(({ id }) => id)).toEqual(ids)
})

test('a card goes by its bank and its last digits', () => {
  expect(cardOf(bank)).toBe('尾号2608 杭州银行')
})

test('a month is shown with two digits and asked for with one', () => {
  expect(currentMonth(new Date(2026, 2, 9))).toEqual({ shown: '2026-03', sent: '2026-3' })
})

test('movements show what there is of them', () => {
  expect(saleOf({ money: '12.00' })).toMatchObject({ title: '', amount: '+12.00' })
  expect(saleOf({ goods_name: '拿铁' }).amount).toBe('')
  const paid = { apply_pay: '80.00', deserved_pay: '79.52' }
  expect(withdrawalOf({ ...paid, status: '3' })).toMatchObject({ state: '已发放余额', arrived: '79.52' })
  expect(withdrawalOf({ ...paid, status: 4 })).toMatchObject({ state: '驳回', arrived: undefined })
})
