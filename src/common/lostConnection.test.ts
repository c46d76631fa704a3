import { afterEach, expect, test } from 'vitest'
import { hideToast, layers } from '@/platform/dialogs'
import { outcomeOf, tellIfLost } from './lostConnection'

const LOST = '暂时连不上服务，请稍后再试'
const EXPIRED = { code: 0, msg: '验证码超时，请重新获取' }

const raw = (data: unknown, statusCode = 200) => ({ statusCode, header: {}, data })

afterEach(() => {
  hideToast()
  layers.modals.splice(0)
})

test.each([
  ['a lost connection', () => tellIfLost(undefined), LOST],
  ['a refusal that the request layer keeps to itself', () => tellIfLost(EXPIRED), EXPIRED.msg],
  [
    'a second breakdown within seconds, which the request layer keeps to itself',
    () => tellIfLost(raw('', 502)),
    LOST,
  ],
  ['a refusal that has been shown', () => tellIfLost({ code: 0, msg: '库存不足' }), undefined],
  ['a refusal that asks for a login', () => tellIfLost({ code: -1, msg: '登录超时' }), undefined],
])('%s is told once: %s', (_, tell, told) => {
  tell()
  expect(layers.toast?.title ?? layers.modals[0]?.content).toBe(told)
})

test.each([
  [{ code: 0, msg: '余额不足' }, 'refused'],
  [{ code: 0, msg: { mobile: '请填写手机号' } }, 'refused'],
  [{ code: 3, msg: '' }, 'refused'],
  [{ code: -1, msg: '登录超时' }, 'login'],
  [{ code: 0, msg: 'connect timeout' }, 'unknown'],
  [{ code: 5 }, 'unknown'],
  [undefined, 'unknown'],
  [raw({ code: 0, msg: '余额不足' }), 'refused'],
  [raw({ code: 0, msg: '余额不足' }, 500), 'unknown'],
  [{ errMsg: 'request:fail' }, 'unknown'],
])('%j: %s', (failure, outcome) => {
  expect(outcomeOf(failure)).toBe(outcome)
})
