import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { GONE } from '@/common/choice'
import { OpenPage } from '@/platform/pages'
import DayPicker from './subscribe.vue'

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

const rowOf = (day: number, kucun = 3) => ({ ymd_c: Date.UTC(2026, 4, day, -8) / 1000, kucun })

test.each([
  ['come in another order', [rowOf(6), rowOf(5), rowOf(4)], '2026/5/5', ''],
  ['have lost it', [rowOf(4), rowOf(6)], '', GONE],
  ['have no place left on it', [rowOf(4), rowOf(5, 0), rowOf(6)], '', '请选择时间'],
])('the chosen day is marked and handed back, or none, when the days %s', async (_, later, day, told) => {
  vi.setSystemTime('2026-05-03')
  const post = vi
    .spyOn(app, '_postP')
    .mockResolvedValue({ code: 1, msg: '', data: [4, 5, 6].map((one) => rowOf(one)) })
  const tell = vi.spyOn(app, 'showError').mockResolvedValue(undefined as never)
  const $page = new OpenPage('pages/subPages/subscribe/subscribe')
  $page.answer = vi.fn()
  const page = mount(DayPicker, { global: { mocks: { $page }, stubs: { PageLoading: true } } })
  $page.run('load', { goods_id: '8' })
  $page.run('show')
  await flushPromises()
  await page.findAll('[role=radio]')[1].trigger('click')
  post.mockResolvedValue({ code: 1, msg: '', data: later })
  $page.run('show')
  await flushPromises()
  const marked = page.findAll('[aria-checked=true]').map((one) => one.text())
  expect(marked.join()).toContain(day)
  await page.get('.sure').trigger('click')
  expect(vi.mocked($page.answer).mock.calls).toEqual(day ? [[day]] : [])
  expect(tell.mock.calls).toEqual(told ? [[told]] : [])
})
