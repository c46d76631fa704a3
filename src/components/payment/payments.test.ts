import { expect, test } from 'vitest'
import { TOO_BUSY } from '@/common/lostConnection'
import { layers } from '@/platform/dialogs'
import { messageAtEnd, NO_RESULT, wantsRecharge } from './payments'

const answer = (data: unknown, statusCode = 200) => ({ statusCode, header: {}, data })

test.each([
  ['a refusal that has had its dialog', answer({ code: 0, msg: '余额不足' }), ''],
  ['a silent refusal', answer({ code: 3, msg: '订单已关闭' }), '订单已关闭'],
  ['a lost connection', { errMsg: 'request:fail timeout' }, NO_RESULT],
  ['a back end that broke down', answer({ code: 1 }, 500), NO_RESULT],
  ['a gateway that gave up', answer('<h1>504</h1>', 504), NO_RESULT],
  ['a server that let nobody in', answer('<h1>503 Service Temporarily Unavailable</h1>', 503), TOO_BUSY],
])('%s', (_, end, message) => {
  expect(messageAtEnd(end)).toBe(message)
})

test('a refusal in words of the network is told, and where to look', () => {
  const end = answer({ code: 0, msg: '支付接口请求超时' })
  expect(messageAtEnd(end)).toContain('支付接口请求超时')
})

test.each([
  ['0', 1],
  ['', 0],
  ['500', 0],
])('a balance of "%s" is offered to be filled up %i times', (balance, offers) => {
  layers.modals.length = 0
  wantsRecharge('balance', balance, 1)
  expect(layers.modals).toHaveLength(offers)
})
