import { expect, test } from 'vitest'
import { nextChange, slotStatus, takenShare } from './slots'

const stamps = { start_time: 1766455200, end_time: '1766458800', serve_time: 1766455199 }
const texts = {
  start_time: '2025-12-23 10:00:00',
  end_time: '2025-12-23 11:00:00',
  serve_time: '2025-12-23 09:59:59',
}

const timesOfDay = { start_time: '23:00:00', end_time: '00:00', serve_time: '22:59:59' }

test.each([
  [0, 0, 1000],
  [1000, 1, 3_600_000],
  [3_601_000, 2, undefined],
])('%i ms after the answer a slot has status %i, however its times are written', (passed, status, wait) => {
  for (const times of [stamps, texts, timesOfDay]) {
    const slot = { limit_time: '10:00', ...times }
    expect([slotStatus(slot, passed), nextChange([slot], passed)]).toEqual([status, wait])
  }
})

test.each([
  ['21:59:59', 0, 1000],
  ['22:00:00', 1, 4 * 3_600_000],
  ['00:30:00', 1, 90 * 60_000],
  ['02:00:00', 0, 20 * 3_600_000],
])('at %s a slot from 22:00 to 02:00 has status %i', (serve_time, status, wait) => {
  const slot = { limit_time: '22:00', start_time: '22:00', end_time: '02:00', serve_time }
  expect([slotStatus(slot), nextChange([slot], 0)]).toEqual([status, wait])
})

test('a slot without times is unknown, and shares stay between nothing and all', () => {
  expect(slotStatus({ limit_time: '', serve_time: 1766455199 })).toBe(-1)
  expect(
    [{ total_num: 0 }, { total_num: '200', receive_num: 199 }, { total_num: 5, receive_num: 9 }].map(
      takenShare,
    ),
  ).toEqual([-1, 99, 100])
})
