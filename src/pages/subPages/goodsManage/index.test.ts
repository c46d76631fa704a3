import { flushPromises, shallowMount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { pushPage, startPages, stopPages, topPage } from '@/platform/pages'
import GoodsManage from './index.vue'

beforeEach(() => void startPages())

afterEach(() => {
  stopPages()
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('two goods deleted quickly are the two that go, and the next page leaves none out', async () => {
  vi.useFakeTimers()
  const shop = [1, 2, 3, 4, 5, 6, 7].map((goods_id) => ({ goods_id, goods: { goods_id } }))
  vi.spyOn(app, '_postP').mockImplementation(async (route, { page, goods_id } = {}) => {
    if (route === 'Goods/deleteGodos') {
      shop.splice(
        shop.findIndex((row) => row.goods_id === goods_id, 1),
        1,
      )
      return { code: 1, msg: '', data: null } as never
    }
    const end = Number(page) * 4
    return {
      code: 1,
      data: { data: shop.slice(end - 4, end), last_page: Math.ceil(shop.length / 4) },
    } as never
  })
  pushPage('pages/subPages/goodsManage/index')
  const $page = topPage()!
  const { vm } = shallowMount(GoodsManage, { global: { mocks: { $page } } })
  const shown = () => vm.list.rows.map(({ goods_id: id }) => id)
  $page.run('load', { bus_id: '2' })
  $page.run('show')
  await flushPromises()
  const [, second, third] = vm.list.rows
  vm.remove(second)
  vm.remove(second)
  await flushPromises()
  vm.remove(third)
  await vi.runAllTimersAsync()
  expect(shown()).toEqual([1, 4, 5])
  await vm.list.more()
  await vm.list.more()
  expect(shown()).toEqual([1, 4, 5, 6, 7])
})
