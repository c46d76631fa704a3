import { expect, test } from 'vitest'
import { completeStay, notBefore } from './stay'

test.each([
  ['in short figures', { startDate: '2026/5/3', endDate: '2026/5/5' }, ['2026-05-03', 5, 3, 5, 2]],
  ['over a new year', { startDate: '2026-12-31', endDate: '2027-01-01' }, ['2026-12-31', 12, 31, 1, 1]],
  ['without an end', { startDate: '2026-05-03' }, ['2026-05-03', undefined, undefined, undefined, undefined]],
])('the parts of a stay follow from its dates: %s', (_, stay, parts) => {
  const { startDate, startMonth, startDay, endDay, dayLength } = completeStay(stay)
  expect([startDate, startMonth, startDay, endDay, dayLength]).toEqual(parts)
})

test.each([
  ['one that begins tonight', ['2026-05-03', '2026-05-05'], ['2026-05-03', '2026-05-05']],
  ['one that should have begun', ['2026-05-02', '2026-05-05'], ['2026-05-03', '2026-05-05']],
  ['one that is over', ['2026-05-02', '2026-05-03'], ['2026-05-03', '2026-05-04']],
])('shortly before midnight, %s', (_, [startDate, endDate], [start, end]) => {
  const now = new Date(2026, 4, 3, 23, 50)
  expect(notBefore(now, { startDate, endDate })).toMatchObject({ startDate: start, endDate: end })
})
