import { expect, test } from 'vitest'
import { emptyForm, faultOf, formToSend } from './form'

const limits = { money: '500.00', min_money: '10.00' }
const range = '请检查输入金额是否小于最少提现金额10.00元或输入金额大于可提现金额'
const bank = { id: 2 }

test.each([
  ['', '请输入提现金额'],
  ['0', range],
  ['9.99', range],
  ['9.994', range],
  ['9.999', undefined],
  ['500.00', undefined],
  ['500.01', range],
  ['1.2.3', range],
  ['1e2', range],
])('withdrawing "%s" says %s', (tx_money, fault) => {
  expect(faultOf({ ...emptyForm(), tx_money }, { method: '10' }, limits)).toBe(fault)
})

test('nothing is no amount, also where there is no least one', () => {
  const form = { ...emptyForm(), tx_money: '0.00' }
  expect(faultOf(form, { method: '10' }, { money: '0.00' })).toBe('请输入提现金额')
})

test.each([
  ['30', {}, bank, '请输入身份证'],
  ['30', { id_card: '33' }, bank, '请输入开户姓名'],
  ['30', { id_card: '33', bank_account: '林' }, undefined, '请输入开户行姓名'],
  ['30', { id_card: '33', bank_account: '林' }, bank, '请输入银行卡号'],
  ['30', { id_card: '33', bank_account: '林', bank_card: '62' }, bank, undefined],
  ['20', {}, undefined, '请输入真实姓名'],
  ['20', { alipay_name: '林' }, undefined, '请输入支付宝账号'],
])('by the method %s with %j', (method, given, chosen, fault) => {
  expect(faultOf({ ...emptyForm(), tx_money: '20', ...given }, { method, bank: chosen }, limits)).toBe(fault)
})

test('the account of another method does not go along', () => {
  const form = { ...emptyForm(), tx_money: '9.999', id_card: '33', alipay_name: '林', alipay_account: '138' }
  const sent = { pay_type: '20', money: '9.999', alipay_name: '林', alipay_account: '138' }
  expect(formToSend(form, { method: '20', bank })).toEqual(sent)
})
