import { expect, test } from 'vitest'
import { isOutcomeOpen, messageAtEnd, NO_RESULT } from './payments'

const answer = (data: unknown, statusCode = 200) => ({ statusCode, header: {}, data })

test.each([
  ['a paid order', answer({ code: 1 }), '', false],
  ['a refusal that has had its dialog', answer({ code: 0, msg: '余额不足' }), '', false],
  ['a silent refusal', answer({ code: 3, msg: '订单已关闭' }), '订单已关闭', false],
  ['a lost connection', { errMsg: 'request:fail timeout' }, NO_RESULT, true],
  ['a gateway that gave up', answer('<h1>504</h1>', 504), NO_RESULT, true],
])('%s', (_, end, message, isOpen) => {
  expect([messageAtEnd(end), isOutcomeOpen(end)]).toEqual([message, isOpen])
})

test('a refusal in words of the network is told, and decides nothing', () => {
  const end = answer({ code: 0, msg: '支付接口请求超时' })
  expect(messageAtEnd(end)).toContain('支付接口请求超时')
  expect(isOutcomeOpen(end)).toBe(true)
})
