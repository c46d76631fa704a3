import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import PageNavBar2 from './PageNavBar2.vue'

const navList = [
  { id: 'all', title: '全部' },
  { id: '2', title: '待付款', num: 3 },
  { id: 5, title: '已完成', num: 0 },
]
const open = (props: object) => mount(PageNavBar2, { props: { navList, ...props } })
const selected = (strip: ReturnType<typeof open>) =>
  strip.findAll('[aria-selected=true]').map((tab) => tab.text())

test.each([
  [{ current: 2 }, ['待付款3'], ['已完成']],
  [{ current: '' }, [], ['已完成']],
  [{ current: 2, default_check: 'all' }, ['全部'], ['全部']],
])('with %o the choice is %j, and %j once the page has chosen 5', async (props, first, then) => {
  const strip = open(props)
  expect(selected(strip)).toEqual(first)
  await strip.setProps({ current: '5' })
  expect(selected(strip)).toEqual(then)
})

test('a tap selects the tab at once and tells which one it was', async () => {
  const strip = open({ current: 'all', default_check: 'all' })
  await strip.findAll('[role=tab]')[2].trigger('click')
  expect(selected(strip)).toEqual(['已完成'])
  expect(strip.emitted('navItemClick')).toEqual([[{ id: 5, index: 2, item: navList[2] }]])
  expect(strip.emitted('on-nav-item-click')).toEqual([[{ id: 5, index: 2 }]])
})
