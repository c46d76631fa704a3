import { expect, test } from 'vitest'
import { nextChange, slotStatus, takenShare } from './slots'

const slot = { limit_time: '10:00', start_time: 1766455200, end_time: '1766458800', serve_time: 1766455199 }

test.each([
  [0, 0, 1000],
  [1000, 1, 3_600_000],
  [3_601_000, 2, undefined],
])('%i ms after the answer a slot has status %i', (passed, status, wait) => {
  expect([slotStatus(slot, passed), nextChange([slot], passed)]).toEqual([status, wait])
})

test('a slot without times is unknown, and shares stay between nothing and all', () => {
  expect(slotStatus({ limit_time: '', serve_time: 1766455199 })).toBe(-1)
  expect(
    [{ total_num: 0 }, { total_num: '200', receive_num: 199 }, { total_num: 5, receive_num: 9 }].map(
      takenShare,
    ),
  ).toEqual([-1, 99, 100])
})
