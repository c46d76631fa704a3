import { mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import Loading from '@/components/template/Loading.vue'
import { HOME } from '@/config/pageTable'
import { relaunchPage, topPage } from '@/platform/pages'
import HomePage from './index.vue'

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('a back end that never answers holds nobody under the cover', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  relaunchPage(HOME)
  const $page = topPage()!
  const home = mount(HomePage, { global: { mocks: { $page }, components: { PageLoading: Loading } } })
  $page.run('load', {})
  expect(home.find('.page-loading').exists()).toBe(true)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(home.find('.page-loading').exists()).toBe(false)
  expect(home.text()).toContain('重试')
})
