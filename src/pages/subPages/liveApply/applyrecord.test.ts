import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { OpenPage } from '@/platform/pages'
import LiveRecordsPage from './applyrecord.vue'

afterEach(() => void vi.restoreAllMocks())

test('all applications of the store stay after a look elsewhere, though those of another stand between them', async () => {
  const STORES = ['山茶与海', '青禾小馆']
  const all = Array.from({ length: 23 }, (_, place) => ({
    apply_id: place,
    // The whole first page is another store's.
    name: STORES[place < 10 || place % 3 ? 1 : 0],
  }))
  vi.spyOn(app, '_postP').mockImplementation(async (_, query) => {
    const { page = 0 } = (query ?? {}) as { page?: number }
    return { code: 1, data: { data: { data: all.slice(page * 10 - 10, page * 10), last_page: 3 } } } as never
  })
  const $page = new OpenPage('pages/subPages/liveApply/applyrecord')
  const records = mount(LiveRecordsPage, {
    global: { mocks: { $page }, stubs: { PageLoading: true, teleport: true } },
  })
  const shown = () => records.vm.rooms.map(({ apply_id: id }) => id)
  $page.run('load', { bus_id: '2', bus_name: STORES[0] })
  const look = async () => {
    $page.run('show')
    await flushPromises()
  }
  await look()
  expect([shown(), records.text().includes('没有相关记录哦')]).toEqual([[], false])
  await records.vm.list.more()
  await records.vm.list.more()
  expect(shown()).toEqual([12, 15, 18, 21])
  await look()
  expect(shown()).toEqual([12, 15, 18, 21])
  for (const room of all) room.name = STORES[1]
  await look()
  expect(records.text()).toContain('没有相关记录哦')
})
