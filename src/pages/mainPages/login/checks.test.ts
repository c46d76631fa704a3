import { expect, test } from 'vitest'
import { findMistake, type AccountForm, type Mode } from './checks'

const form: AccountForm = { mobile: '13800000000', password: 'a', againPassword: 'a', verCode: '1' }

test.each<[Mode, Partial<AccountForm>, string]>([
  ['login', { againPassword: '', verCode: '' }, ''],
  ['login', { password: '', mobile: '1' }, '请正确填写登录信息'],
  ['login', { mobile: '12800000000' }, '手机号格式不正确'],
  ['register', {}, ''],
  ['register', { mobile: '', againPassword: 'b' }, '手机号格式不正确'],
  ['register', { againPassword: 'b', verCode: '' }, '两次密码输入不一致'],
  ['register', { verCode: '' }, '请输入短信验证码'],
  ['forget', { mobile: '', password: '' }, '请输入手机号'],
  ['forget', { password: '', againPassword: 'b' }, '请输入密码'],
  ['forget', { mobile: '1', againPassword: 'b' }, '两次密码输入不一致'],
])('%s with %j', (mode, given, mistake) => {
  expect(findMistake(mode, { ...form, ...given })).toBe(mistake)
})
