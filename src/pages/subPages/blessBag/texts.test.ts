/*
 * Pins down the exact texts for counts, days and opening hours, including the trailing space after
 * a day.
 */
import { expect, test } from 'vitest'
import { countText, dayText, openingText } from './texts'

/**
 * Gives Unix seconds. The written offset keeps them the same whatever time zone the test machine
 * is in.
 */
const at = (time: string) => Date.parse(`2026-12-05T${time}+08:00`) / 1000

test.each([
  [9999, '9999'],
  ['10000', '1.00w'],
  [123456, '12.35w'],
  [undefined, '0'],
])('a count of %s reads %s', (count, text) => {
  expect(countText(count)).toBe(text)
})

test('days and opening hours read as the operator writes them', () => {
  expect([dayText(at('12:00')), dayText()]).toEqual(['2026.12.5 ', ''])
  const store = { id: 1, bus_id: 1, name: '', start_time: at('10:00'), end_time: at('21:30') }
  expect(openingText(store)).toBe('营业时间：10:00-21:30')
  // These ends are in milliseconds, unlike `start_time` and `end_time`, and the second range has
  // no label.
  const time: [number, number, string?][] = [
    [at('10:30') * 1000, at('14:00') * 1000, '午市'],
    [at('16:30') * 1000, at('21:00') * 1000],
  ]
  expect(openingText({ ...store, time })).toBe('营业时间：午市10:30-14:00 16:30-21:00')
})
