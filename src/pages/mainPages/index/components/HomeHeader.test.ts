/*
 * Mounts the header on a real `OpenPage` and looks for its back button with and without a tab bar.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { OpenPage } from '@/platform/pages'
import HomeHeader from './HomeHeader.vue'

test.each([1, 2, 3])('a composed page with head %i has an arrow unless a tab bar is drawn', async (type) => {
  const $page = new OpenPage('pages/mainPages/index/diypage?page_id=7')
  const head = mount(HomeHeader, {
    props: { type, agentName: '上城区' },
    global: { mocks: { $page }, stubs: { 'van-icon': true, 'van-swipe': true } },
  })
  expect(head.find('[aria-label="返回"]').exists()).toBe(true)
  // Changed after mounting, so the header has to follow the page's window and not read it just
  // once.
  $page.window.hasTabBar = true
  await head.vm.$nextTick()
  expect(head.find('[aria-label="返回"]').exists()).toBe(false)
})
