import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import StoreOffers from './StoreOffers.vue'

beforeEach(() => void vi.useFakeTimers({ now: 1_000_000 }))
afterEach(() => void vi.useRealTimers())

test('an offer begins and ends at the end of its countdowns, even when both take as long', async () => {
  const offers = [{ goods_id: 1, activity_time: { start_time: 1060, end_time: 1120 } }]
  const block = mount(StoreOffers, { props: { offers } })
  const reads = []
  for (let minute = 0; minute < 3; minute++) {
    await block.vm.$nextTick()
    reads.push([block.get('.state').text(), block.get('[role=timer]').text()])
    await vi.advanceTimersByTimeAsync(60_000)
  }
  expect(reads).toEqual([
    ['未开始', '00时01分00秒'],
    ['进行中', '00时01分00秒'],
    ['已结束', '00时00分00秒'],
  ])
  expect(vi.getTimerCount()).toBe(0)
})
