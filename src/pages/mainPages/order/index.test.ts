import { flushPromises, shallowMount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import type { Order } from '@/components/order/api'
import { OpenPage } from '@/platform/pages'
import OrderListPage from './index.vue'

afterEach(() => vi.restoreAllMocks())

const order = (given: Partial<Order> = {}): Order => ({ order_id: 1, goods: [{ goods_id: 4 }], ...given })

/** The list on a back end with these pages; `answer` lets the requests through that wait. */
const openList = (pages: Order[][]) => {
  const waiting: (() => void)[] = []
  const asked: unknown[] = []
  vi.spyOn(app, '_getP').mockImplementation((_, { page } = {}) => {
    asked.push(page)
    const data = { data: pages[Number(page) - 1], last_page: pages.length }
    return new Promise((resolve) => waiting.push(() => resolve({ code: 1, data } as never)))
  })
  const $page = new OpenPage('pages/mainPages/order/index')
  const list = shallowMount(OrderListPage, {
    global: { mocks: { $page }, stubs: { PageLoading: true, OrderList: false, WholeFigures: false } },
  })
  const answer = async () => {
    waiting.splice(0).forEach((pass) => pass())
    await flushPromises()
  }
  return { list, asked, answer, $page }
}

test('pages of hidden orders don’t keep the others out of reach', async () => {
  const hidden = [order({ is_group_show: 1 })]
  const { list, asked, answer, $page } = openList([
    hidden,
    hidden,
    [order()],
    hidden,
    [order({ order_id: 2 })],
  ])
  await answer()
  // An impatient push, while the second page is under way.
  $page.run('reachBottom')
  await flushPromises()
  expect(asked).toEqual([1, 2])
  await answer()
  await answer()
  expect([asked, list.findAll('article').length]).toEqual([[1, 2, 3], 1])
  $page.run('reachBottom')
  await answer()
  await answer()
  expect([asked, list.findAll('article').length]).toEqual([[1, 2, 3, 4, 5], 2])
})

const USABLE = { express_type: 3, is_refund: 10, delivery_status: { value: 10 }, create_time: '2026-05-01' }

test.each<[Partial<Order>, string]>([
  [{ ...USABLE, should_over_time: 1_800_000_000 }, '截至日期：2027-01-15'],
  [{ ...USABLE, should_over_time: 0 }, '下单日期：2026-05-01'],
  [{ ...USABLE, should_over_time: 1_800_000_000, is_refund: 20 }, '下单日期：2026-05-01'],
  [{ ...USABLE, should_over_time: 1_800_000_000, delivery_status: 20 }, '下单日期：2026-05-01'],
])('an order with %j says %s', async (given, text) => {
  const { list, answer } = openList([[order(given)]])
  await answer()
  expect(list.get('article').text()).toContain(text)
})
