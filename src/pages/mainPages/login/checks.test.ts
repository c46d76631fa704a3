import { expect, test } from 'vitest'
import { findMistake, type AccountForm, type Mistake, type Mode } from './checks'

const form: AccountForm = { mobile: '13800000000', password: 'a', againPassword: 'a', verCode: '1' }

test.each<[Mode, Partial<AccountForm>, Mistake['field'] | undefined, string | undefined]>([
  ['login', { againPassword: '', verCode: '' }, undefined, undefined],
  ['login', { password: '', mobile: '1' }, 'password', '请正确填写登录信息'],
  ['login', { mobile: '12800000000' }, 'mobile', '手机号格式不正确'],
  ['register', {}, undefined, undefined],
  ['register', { password: '', againPassword: '' }, undefined, undefined],
  ['register', { mobile: '', againPassword: 'b' }, 'mobile', '手机号格式不正确'],
  ['register', { againPassword: 'b', verCode: '' }, 'againPassword', '两次密码输入不一致'],
  ['register', { verCode: '' }, 'verCode', '请输入短信验证码'],
  ['forget', { mobile: '', password: '' }, 'mobile', '请输入手机号'],
  ['forget', { password: '', againPassword: 'b' }, 'password', '请输入密码'],
  ['forget', { mobile: '1', againPassword: 'b' }, 'againPassword', '两次密码输入不一致'],
])('%s with %j: %s %s', (mode, given, field, message) => {
  const mistake = findMistake(mode, { ...form, ...given })
  expect([mistake?.field, mistake?.message]).toEqual([field, message])
})
