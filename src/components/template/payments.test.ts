import { expect, test } from 'vitest'
import { messageAtEnd, NO_RESULT } from './payments'

const answer = (data: unknown, statusCode = 200) => ({ statusCode, header: {}, data })

test.each([
  ['a paid order', answer({ code: 1 }), ''],
  ['a refusal that has had its dialog', answer({ code: 0, msg: '余额不足' }), ''],
  ['a silent refusal', answer({ code: 3, msg: '订单已关闭' }), '订单已关闭'],
  ['a lost connection', { errMsg: 'request:fail timeout' }, NO_RESULT],
  ['a gateway that gave up', answer('<h1>504</h1>', 504), NO_RESULT],
])('%s', (_, end, message) => {
  expect(messageAtEnd(end)).toBe(message)
})

test('a refusal in words of the network is told too', () => {
  expect(messageAtEnd(answer({ code: 0, msg: '订单已超时' }))).toContain('订单已超时')
})
