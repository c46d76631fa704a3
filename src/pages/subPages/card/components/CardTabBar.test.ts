/*
 * Mounts the bar on the card page and clicks through its buttons, to see which place is marked and
 * where the others lead.
 */
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { OpenPage } from '@/platform/pages'
import CardTabBar from './CardTabBar.vue'

test('the place on show is marked and stays; another one replaces the page', async () => {
  const go = vi.spyOn(app, 'navigationTo').mockReturnValue(undefined)
  const $page = new OpenPage('pages/subPages/card/index?scene=a%3D1')
  const bar = mount(CardTabBar, { global: { mocks: { $page }, stubs: { 'van-icon': true } } })
  expect(bar.get('[aria-current]').text()).toBe('共享周边')
  // The marked place is clicked as well, yet only two calls may follow.
  for (const button of bar.findAll('button')) await button.trigger('click')
  expect(go.mock.calls).toEqual([
    [{ url: 'pages/mainPages/index/index', redirectTo: true }],
    [{ url: 'pages/mainPages/user/index', redirectTo: true }],
  ])
})
