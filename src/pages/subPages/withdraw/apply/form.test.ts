import { expect, test } from 'vitest'
import { METHODS } from '../applications'
import { emptyForm, faultOf, formToSend } from './form'

const limits = { money: '500.00', min_money: '10.00' }
const range = '请检查输入金额是否小于最少提现金额10.00元或输入金额大于可提现金额'
const [WECHAT, ALIPAY, CARD] = METHODS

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
  expect(faultOf({ ...emptyForm(), tx_money }, { method: WECHAT }, limits)).toBe(fault)
})

test('nothing is no amount, also where there is no least one', () => {
  const form = { ...emptyForm(), tx_money: '0.00' }
  expect(faultOf(form, { method: WECHAT }, { money: '0.00' })).toBe('请输入提现金额')
})

const person = { id_card: '33', bank_account: '林' }
const card = { ...person, bank_name: '2', bank_card: '62' }

test.each([
  [CARD, {}, '请输入身份证'],
  [CARD, { id_card: '33' }, '请输入开户姓名'],
  [CARD, person, '请输入开户行姓名'],
  [CARD, { ...person, bank_name: '2' }, '请输入银行卡号'],
  [CARD, card, undefined],
  [CARD, { ...card, bank_card: '62**08' }, undefined],
  [CARD, { ...card, bank_card: '63**08' }, '请重新输入完整的卡号'],
  [ALIPAY, {}, '请输入真实姓名'],
  [ALIPAY, { alipay_name: '林' }, '请输入支付宝账号'],
  [undefined, card, '请选择提现方式'],
])('by the method %j with %j', (method, given, fault) => {
  const form = { ...emptyForm(), tx_money: '20', ...given }
  expect(faultOf(form, { method, recorded: '62**08' }, limits)).toBe(fault)
})

test('the account of another method does not go along', () => {
  const form = { ...emptyForm(), ...card, tx_money: '9.999', alipay_name: '林', alipay_account: '138' }
  const sent = { pay_type: '20', money: '9.999', alipay_name: '林', alipay_account: '138' }
  expect(formToSend(form, ALIPAY)).toEqual(sent)
  expect(formToSend(form, CARD)).toEqual({ pay_type: '30', money: '9.999', ...card })
})
