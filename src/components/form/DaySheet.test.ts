/*
 * Mounts DaySheet with the real calendar to check which day it offers first when the date changes
 * while it is closed, and that a late scroll event after unmounting raises no error.
 */
import { mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { OpenPage } from '@/platform/pages'
import DaySheet from './DaySheet.vue'

// Also undoes setSystemTime, so the mocked date does not reach the next test.
afterEach(() => vi.useRealTimers())

test.each([
  ['the day that has come meanwhile', {}, 4],
  ['that day too where an earlier one is offered', { min: new Date(2026, 4, 2) }, 4],
  ['a later one that is offered', { min: new Date(2026, 4, 6) }, 6],
  ['one in the past where that is looked for', { min: new Date(2026, 4, 2), past: true }, 2],
])('the first day to choose is %s', async (_, props, date) => {
  // Midnight passes between mounting and showing: a first day worked out at mounting would be 3
  // May, not the 4th.
  vi.setSystemTime('2026-05-03T23:50+08:00')
  const $page = new OpenPage('pages/subPages/hotel/index')
  const sheet = mount(DaySheet, { props, global: { mocks: { $page }, stubs: { teleport: true } } })
  vi.setSystemTime('2026-05-04T00:10+08:00')
  await sheet.setProps({ show: true })
  const calendar = sheet.findComponent({ name: 'van-calendar' })
  expect(calendar.props('minDate')).toEqual(new Date(2026, 4, date))
})

test('a page may close while its calendar still scrolls', async () => {
  const fail = vi.fn()
  const $page = new OpenPage('pages/subPages/hotel/index')
  const sheet = mount(DaySheet, {
    props: { show: true, max: new Date() },
    global: { mocks: { $page }, stubs: { teleport: true }, config: { errorHandler: fail } },
  })
  // The calendar first finds its place.
  await new Promise((resolve) => setTimeout(resolve, 50))
  // Kept from before unmounting, since the event has to reach the old element afterwards.
  const scrolled = sheet.find('.van-calendar__body').element
  sheet.unmount()
  scrolled.dispatchEvent(new Event('scroll'))
  expect(fail).not.toHaveBeenCalled()
}, 30_000)
