import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { defineComponent } from 'vue'
import { allRoutes } from '@/config/pageTable'
import { OpenPage } from '@/platform/pages'
import { store } from '@/store'
import PageFrame from './PageFrame.vue'

const answers = [null, { name: '片儿川面' }]

const GoodsPage = defineComponent({
  data: () => ({ goods: { name: '' } as { name: string } | null }),
  page: {
    async load() {
      await Promise.resolve()
      this.goods = answers.shift() as { name: string } | null
    },
  },
  template: '<p>{{ goods.name }}</p>',
})

vi.mock('@/config/pageFiles', () => ({
  loadedPage: () => GoodsPage,
  preloadFor: () => {},
}))

test('a page that an answer leaves blank offers to try again', async () => {
  const errorHandler = vi.fn()
  const page = new OpenPage('pages/subPages/goods/index/index')
  const frame = mount(PageFrame, { props: { page }, global: { config: { errorHandler } } })
  await flushPromises()
  expect(errorHandler).toHaveBeenCalled()
  expect(frame.text()).toContain('返回')
  await frame.get('.btn-main').trigger('click')
  await flushPromises()
  expect(frame.text()).toBe('片儿川面')
})

test('a push at the end of a list asks for more, a tap does not', async () => {
  answers.push({ name: '葱包桧' })
  const page = new OpenPage('pages/mainPages/order/index')
  const frame = mount(PageFrame, { props: { page } })
  const run = vi.spyOn(page, 'run')
  const area = frame.get('.scroller')
  for (const end of [295, 200]) {
    await area.trigger('touchstart', { touches: [{ clientY: 300 }] })
    await area.trigger('touchend', { changedTouches: [{ clientY: end }] })
  }
  expect(run.mock.calls).toEqual([['reachBottom']])
})

test('a title bar that a page has coloured stays so when the theme comes late, and stands at once the next time', () => {
  answers.push({ name: '葱包桧' }, { name: '葱包桧' })
  const route = 'pages/mainPages/order/index'
  const open = () => {
    const page = new OpenPage(route)
    mount(PageFrame, { props: { page } })
    return page
  }
  const first = open()
  first.setBarColors('#ffffff', '#000000')
  store.commit('setTopColor', '#FF5A36')
  expect(first.window.barBackground).toBe('#ffffff')
  expect(open().window).toMatchObject({ barBackground: '#ffffff', barText: '#000000' })
})

test('the title bar of the last start takes the colour that the operator has chosen since', async () => {
  answers.push({ name: '葱包桧' })
  store.commit('setTopColor', '#1A7D65')
  const { window } = new OpenPage('pages/subPages/address/index')
  const standard = window.barBackground
  const page = new OpenPage('pages/subPages/address/index')
  const { vm } = mount(PageFrame, { props: { page } })
  const colors = [page.window.barBackground]
  for (const color of ['#D63F1A', '#FFD940', '#1A7D65']) {
    store.commit('setTopColor', color)
    await vm.$nextTick()
    colors.push(page.window.barBackground)
  }
  expect(colors).toEqual(['#1A7D65', '#D63F1A', standard, '#1A7D65'])
})

test('every page that has a title bar has an arrow in it, unless a tab bar is drawn', async () => {
  for (const route of allRoutes()) {
    const page = new OpenPage(route)
    if (page.window.custom) continue
    answers.push({ name: '葱包桧' })
    const frame = mount(PageFrame, { props: { page } })
    expect(frame.find('.back-arrow').exists(), route).toBe(true)
    page.window.hasTabBar = true
    await frame.vm.$nextTick()
    expect(frame.find('.back-arrow').exists(), route).toBe(false)
    frame.unmount()
  }
})
