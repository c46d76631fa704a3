import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { relaunchPage, topPage } from '@/platform/pages'
import RestingPage from './resting.vue'

test.each([
  ['1', false],
  [1, false],
  ['0', false],
  [0, true],
  ['', true],
  [undefined, true],
])('a shop whose switch is %j is open again: %s', async (value, isOpen) => {
  vi.spyOn(app, '_getP').mockResolvedValue({ code: 1, data: { switch: value } })
  relaunchPage('pages/mainPages/index/resting')
  const $page = topPage()!
  mount(RestingPage, { global: { mocks: { $page } } })
  $page.run('show')
  await flushPromises()
  expect(topPage() !== $page).toBe(isOpen)
})
