import { flushPromises, shallowMount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { OpenPage } from '@/platform/pages'
import WalletPage from './store.vue'

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test.each([
  ['the current month', '', ['2026-4', '2026-5'], '2026-05'],
  ['a picked month', '2026-03', ['2026-4', '2026-03', '2026-03'], '2026-03'],
])('a wallet that is left open shows %s in the next one', async (_, picked, months, shown) => {
  vi.setSystemTime('2026-04-30T23:50+08:00')
  const ask = vi.spyOn(app, '_postP').mockResolvedValue({ code: 1, data: { order: { data: [] } } } as never)
  const $page = new OpenPage('pages/subPages/withdraw/store/store')
  const wallet = shallowMount(WalletPage, { global: { mocks: { $page } } })
  $page.run('load', { state: 'leader' })
  $page.run('show')
  await flushPromises()
  if (picked) wallet.vm.chooseMonth(picked)
  vi.setSystemTime('2026-05-01T00:10+08:00')
  $page.run('show')
  await flushPromises()
  expect(ask.mock.calls.map(([, query]) => query?.start_time)).toEqual(months)
  expect(wallet.get('.month').text()).toBe(shown)
})
