import { expect, test } from 'vitest'
import { messageAtEnd, NO_RESULT } from './payments'

const answer = (data: unknown, statusCode = 200) => ({ statusCode, header: {}, data })

test.each([
  ['a refusal that has had its dialog', answer({ code: 0, msg: '余额不足' }), ''],
  ['a silent refusal', answer({ code: 3, msg: '订单已关闭' }), '订单已关闭'],
  ['a lost connection', { errMsg: 'request:fail timeout' }, NO_RESULT],
  ['a back end that broke down', answer({ code: 1 }, 500), NO_RESULT],
  ['a gateway that gave up', answer('<h1>504</h1>', 504), NO_RESULT],
])('%s', (_, end, message) => {
  expect(messageAtEnd(end)).toBe(message)
})

test('a refusal in words of the network is told, and where to look', () => {
  const end = answer({ code: 0, msg: '支付接口请求超时' })
  expect(messageAtEnd(end)).toContain('支付接口请求超时')
})
