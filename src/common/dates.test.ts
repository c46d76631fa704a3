import { afterEach, expect, test, vi } from 'vitest'
import {
  dateFormat,
  getActivityStatus,
  nightsBetween,
  secondsUntil,
  shopDateFormat,
  shopMidnight,
  shopTime,
  toMilliseconds,
} from './dates'

afterEach(() => vi.useRealTimers())

const noon = new Date(2026, 4, 1, 12, 30, 5).getTime()

test.each([
  [noon, {}, '2026-05-01 12:30:05'],
  [String(noon / 1000), { format: 'YYYY年MM月DD日' }, '2026年05月01日'],
  ['2024-05-01', {}, '--'],
  [0, {}, '--'],
  [null, {}, '--'],
  ['170000000', {}, '--'],
  [1700000000.5, {}, '--'],
  [noon / 1000, { format: 'MM-DD HH:mm' }, '05-01 12:30'],
  [undefined, { fallback: '' }, ''],
  [noon, null, '2026-05-01 12:30:05'],
])('%s is written as told', (stamp, style, text) => {
  expect(dateFormat(stamp, style)).toBe(text)
})

test('stamps and texts name the same moment', () => {
  const day = new Date(2026, 4, 1).getTime()
  expect([
    toMilliseconds('2026-05-01'),
    toMilliseconds('2026/05/01'),
    toMilliseconds(day / 1000),
    toMilliseconds('x'),
  ]).toEqual([day, day, day, 0])
  expect(nightsBetween('2026-12-31', '2027/01/02')).toBe(2)
})

test.each(['2026-05-01', '2026/5/1', new Date(2026, 4, 1).getTime()])('%s is a day of the shops', (day) => {
  const midnight = Date.parse('2026-05-01T00:00+08:00')
  expect(shopMidnight(day)).toBe(midnight)
  expect(shopTime(midnight)).toEqual(new Date(2026, 4, 1))
  expect(shopDateFormat(midnight / 1000)).toBe('2026-05-01 00:00:00')
  expect(shopDateFormat('')).toBe('--')
})

test.each([
  ['1000', '2000', 999, 0, 1],
  [1000, 2000, 1000, 1, 1000],
  [1000, 2000, 2000, 2, 0],
])('from %s to %s it is %s: state %s', (start, end, moment, status, leftTime) => {
  vi.useFakeTimers({ now: moment * 1000 })
  expect(getActivityStatus(start, end)).toMatchObject({ status, leftTime })
})

test.each([
  [2000, 1000, 1000],
  ['2000', 1000.6, 1000],
  [2000, 2000.1, 0],
  [undefined, 1000, 0],
])('until %s there are, at %s, %s seconds', (moment, at, left) => {
  vi.useFakeTimers({ now: at * 1000 })
  expect(secondsUntil(moment)).toBe(left)
})
