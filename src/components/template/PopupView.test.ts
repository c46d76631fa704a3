import { mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { OpenPage } from '@/platform/pages'
import PopupView from './PopupView.vue'

afterEach(() => void vi.useRealTimers())

test.each([
  [{ show: true }, 'closes the popup', true, 1],
  [{ show: true, showOverlay: false }, 'closes the popup', true, 1],
  [{ show: true, overlay: false }, 'leaves the page', false, 0],
  [{ show: false }, 'leaves the page', false, 0],
])('with %o the back key %s', async (props, _, isUsed, closings) => {
  const $page = new OpenPage('pages/mainPages/order/index')
  const popup = mount(PopupView, { props, global: { mocks: { $page } } })
  expect($page.useBackKey()).toBe(isUsed)
  expect(popup.emitted('clickmask') ?? []).toHaveLength(closings)
})

test('a tap beside the popup closes it, but not the second of the two that opened it', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const $page = new OpenPage('pages/mainPages/order/index')
  const popup = mount(PopupView, {
    props: { show: true },
    global: { mocks: { $page }, stubs: { teleport: true } },
  })
  const closings = []
  for (const pause of [150, 300]) {
    vi.setSystemTime(Date.now() + pause)
    await popup.get('.popup-mask').trigger('click')
    closings.push(popup.emitted('clickmask')?.length ?? 0)
  }
  expect(closings).toEqual([0, 1])
})
