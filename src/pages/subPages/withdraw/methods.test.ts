import { expect, test } from 'vitest'
import { MethodChoice, offeredMethods } from './methods'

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
