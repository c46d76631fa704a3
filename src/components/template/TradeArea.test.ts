import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import TradeArea from './TradeArea.vue'

afterEach(() => vi.restoreAllMocks())

const chips = (...names: string[]) => names.map((circle_name) => ({ circle_name }))

test('the circles that the city has are told to the page, none too', async () => {
  vi.spyOn(app, '_postP').mockResolvedValue({ code: 1, data: null })
  const bar = mount(TradeArea, { props: { list: chips('湖滨') } })
  await flushPromises()
  expect(bar.emitted('isHasData')).toEqual([[[]]])
  expect(bar.text()).toBe('')
})

test("the parent's list stands from the start, and follows it", async () => {
  const bar = mount(TradeArea, { props: { autoRequest: false, list: chips('热菜', '凉菜') } })
  const marked = () => bar.get('[aria-checked="true"]').text()
  expect(marked()).toBe('热菜')
  await bar.findAll('button')[1].trigger('click')
  expect([marked(), bar.emitted('tradeAreaChange')]).toEqual(['凉菜', [chips('凉菜')]])
  await bar.setProps({ list: chips('面', '饭', '汤'), defaultSelectIndex: 2 })
  expect(marked()).toBe('汤')
})
