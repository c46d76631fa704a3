import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { OpenPage } from '@/platform/pages'
import { withQuery } from '@/platform/routes'
import { store } from '@/store'
import TabBarX from './TabBarX.vue'

const HOME = 'pages/subPages/cgp/diypage/index'
const GOODS = 'pages/subPages/cgp/index/index'
const bottom = {
  goods: { text: '分类', path: GOODS },
  soon: { text: '敬请期待', path: '' },
}

test.each([HOME, `${HOME}?page_id=91`])(
  'each bar marks its own page, whoever has asked for the settings: %s',
  async (path) => {
    const open = vi.spyOn(app, 'navigationTo').mockImplementation(() => undefined)
    const [home, goods] = [HOME, GOODS].map((route) =>
      mount(TabBarX, { global: { mocks: { $page: new OpenPage(route), $store: store } } }),
    )
    store.commit('cgp/SET_SETTING', { diy_page_id: 91, bottom: { index: { text: '首页', path }, ...bottom } })
    await home.vm.$nextTick()
    for (const bar of [home, goods]) for (const button of bar.findAll('button')) await button.trigger('click')
    const targets = open.mock.calls.map(([{ url, query }]) => withQuery(String(url), query))
    open.mockRestore()
    expect(targets).toEqual([GOODS, '', `${HOME}?page_id=91`, ''])
  },
)
