import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import CountDown2 from './CountDown2.vue'

beforeEach(() => void vi.useFakeTimers({ now: 1_000_000 }))
afterEach(() => void vi.useRealTimers())

const words = (clock: ReturnType<typeof mount>) => clock.text().replace(/\s/g, '')

test('a festival whose start has passed before its times arrive counts to its end, and then is over', async () => {
  const clock = mount(CountDown2)
  expect(words(clock)).toBe('活动已经结束')
  vi.setSystemTime(1_010_000)
  await clock.setProps({ startTimeStamp: 1_005_000, endTimeStamp: 1_012_000 })
  expect(words(clock)).toBe('活动倒计时00天00时00分02秒')
  await vi.advanceTimersByTimeAsync(2000)
  expect(words(clock)).toBe('活动已经结束')
})

test('at the start the time to the end begins, at most with 99 days', async () => {
  const times = { startTimeStamp: 1_001_000, endTimeStamp: 1_001_000 + 150 * 86_400_000 }
  const clock = mount(CountDown2, { props: times })
  expect(words(clock)).toBe('距活动开始00天00时00分01秒')
  await vi.advanceTimersByTimeAsync(1000)
  expect(words(clock)).toBe('活动倒计时99天00时00分00秒')
})
