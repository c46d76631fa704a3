/*
 * Runs the order page on a fake clock and follows its countdown through repeated showing, expiry,
 * a new deadline and payment. The number of `_getP` calls tells whether the page loads too often,
 * so the counts build on each other and the steps can't be reordered.
 */
import { flushPromises, shallowMount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import type { Order } from '@/components/order/api'
import { OpenPage } from '@/platform/pages'
import OrderDetailPage from './detail.vue'
import OrderBanner from './detail/components/OrderBanner.vue'

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('the time to pay runs down once, and starts again for a new deadline only', async () => {
  vi.useFakeTimers({ now: 1_800_000_000_000 })
  const now = 1_800_000_000
  const order: Order = {
    order_id: 7,
    goods: [{ goods_id: 4 }],
    order_status: 10,
    payEndTime: now + 62,
    pay_status: { value: 10 },
  }
  // Each answer is a fresh copy of `order`, so what the test changes in it reaches the page only
  // with the next load.
  const load = vi
    .spyOn(app, '_getP')
    .mockImplementation(async () => ({ code: 1, data: { ...order } }) as never)
  vi.spyOn(app, '_postP').mockResolvedValue({ code: 1, data: null } as never)
  const $page = new OpenPage('pages/subPages/order/detail?order_id=7')
  const detail = shallowMount(OrderDetailPage, {
    global: { mocks: { $page }, stubs: { PageLoading: true } },
  })
  const pass = async (seconds: number) => {
    await vi.advanceTimersByTimeAsync(seconds * 1000)
    await flushPromises()
  }
  const timeLeft = () => detail.getComponent(OrderBanner).props('remainingTime')
  $page.run('load', { order_id: '7' })
  $page.run('show')
  await flushPromises()
  expect(timeLeft()).toBe('1分钟2秒')
  await pass(3)
  $page.run('show')
  await pass(0)
  expect([timeLeft(), load.mock.calls.length]).toEqual(['59秒', 2])

  // The back end's clock is behind: the order still stands, and is not asked for without end.
  await pass(600)
  expect(load).toHaveBeenCalledTimes(3)
  order.payEndTime = now + 700
  $page.run('show')
  await pass(0)
  // 603 seconds have passed since the start, so 97 of the 700 are left.
  expect(timeLeft()).toBe('1分钟37秒')
  order.pay_status = { value: 20 }
  $page.run('show')
  await pass(200)
  // 200 seconds are more than the 97 that were left: a countdown still running after payment would
  // have caused a sixth load.
  expect([timeLeft(), load.mock.calls.length]).toEqual(['', 5])
})
