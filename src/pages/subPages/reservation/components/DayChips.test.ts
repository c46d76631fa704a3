import { shallowMount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import type { Stay } from '@/common/stay'
import { dayFrom } from '../days'
import DayChips from './DayChips.vue'

afterEach(() => void vi.useRealTimers())

test.each([
  ['订今天', '2026-05-04', '订今天'],
  ['订明日', '2026-05-04', '订今天'],
])('%s, chosen before midnight, is %s after it', async (chosen, day, after) => {
  vi.useFakeTimers({ now: Date.parse('2026-05-03T23:50+08:00') })
  const chips = shallowMount(DayChips, {
    props: { stay: dayFrom(new Date(2026, 4, 3)), onChange: (stay: Stay) => chips.setProps({ stay }) },
  })
  const find = (name: string) => chips.findAll('.choice').find((chip) => chip.text() === name)!
  await find(chosen).trigger('click')
  await vi.advanceTimersByTimeAsync(11 * 60_000)
  expect(chips.get('[aria-checked=true]').text()).toBe(after)
  expect(chips.props('stay').startDate).toBe(day)
  chips.unmount()
  expect(vi.getTimerCount()).toBe(0)
})
