import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import type { Quote } from '../../api'
import QuoteCard from './QuoteCard.vue'

test.each<[Quote, string[]]>([
  [{ money: 0 }, ['取消', '同意']],
  [{ money: '0.00' }, ['取消', '同意']],
  [{ money: '' }, ['返回']],
  [{}, ['返回']],
])('to a quote of %j people can say %j', (quote, buttons) => {
  const card = mount(QuoteCard, {
    props: { quote },
    global: { stubs: { PageLayer: { template: '<div><slot /></div>' } } },
  })
  expect(card.findAll('button').map((one) => one.text())).toEqual(buttons)
  expect(card.text().includes('当前申请退款金额为')).toBe(buttons.length > 1)
})
