/*
 * Mounts CountDown under fake timers and checks the text it shows, what a changed leftTime does,
 * and when timeEnd is emitted.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { OpenPage } from '@/platform/pages'
import CountDown from './CountDown.vue'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

// 90061 is 86400 + 3600 + 60 + 1, one of each unit; without a full day the days are not shown.
test.each([
  [{ leftTime: 90061 }, '01天01时01分01秒'],
  [{ leftTime: 3599, showColon: true }, '00:59:59'],
  [{ leftTime: 0 }, '00时00分00秒'],
])('%o reads %s', async (props, text) => {
  const clock = mount(CountDown, { props })
  await clock.vm.$nextTick()
  expect(clock.text()).toBe(text)
})

test('a new time restarts a running countdown, 0 leaves it alone, and it ends once', async () => {
  const clock = mount(CountDown, { props: { leftTime: 120, showColon: true } })
  await clock.setProps({ leftTime: 300 })
  // The 300 seconds keep running: one second later 00:04:59 is left, and the 900 seconds after
  // that outlast them.
  await clock.setProps({ leftTime: 0 })
  await vi.advanceTimersByTimeAsync(1000)
  expect(clock.text()).toBe('00:04:59')
  await vi.advanceTimersByTimeAsync(900_000)
  expect(clock.emitted('timeEnd')).toHaveLength(1)
})

test('a time that is up under another page is told once its own shows again', async () => {
  const $page = new OpenPage('pages/subPages/groups/index/index')
  const clock = mount(CountDown, { props: { leftTime: 5 }, global: { mocks: { $page } } })
  $page.run('hide')
  await vi.advanceTimersByTimeAsync(6000)
  expect(clock.emitted('timeEnd')).toBeUndefined()
  $page.run('show')
  // Showing the page a second time must not report the end again.
  $page.run('show')
  expect(clock.emitted('timeEnd')).toHaveLength(1)
})
