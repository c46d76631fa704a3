import { expect, test } from 'vitest'
import { MethodChoice, offeredMethods, whyNone } from './methods'

test.each([
  ['the first one offered', ['wechat,card'], '', 'wechat'],
  ['the chosen one, also when another comes before it', ['card', 'wechat,card'], '', 'card'],
  ['the chosen one through an answer that says nothing of it', ['wechat,card', undefined], 'card', 'card'],
  ['none once none is offered', ['card', ''], '', ''],
  ['none where others come after that', ['card', '', 'wechat'], '', ''],
  ['the first one, though none was offered before', ['', 'wechat'], '', 'wechat'],
  ['none where the chosen one is gone', ['wechat,card', 'wechat', 'wechat,alipay'], 'card', ''],
])('marked is %s', (_, [first, ...later], tapped, marked) => {
  const choice = new MethodChoice()
  choice.offer(offeredMethods(first))
  choice.chosen = tapped || choice.chosen
  for (const methods of later) choice.offer(offeredMethods(methods))
  expect(choice.chosen).toBe(marked)
})

test('whoever finds no way to withdraw reads why', () => {
  const reasons = ['', 'card', undefined].map(whyNone)
  expect(reasons).toEqual([
    '暂未设置支付方式',
    '仅支持提现到银行卡，暂无可用的银行卡',
    '暂时没有读到提现方式，请稍后再试',
  ])
})
