/*
 * Checks how many months a span yields and how the days of one month are laid out.
 */
import { expect, test } from 'vitest'
import { daysOfMonth, monthsBetween } from './calendar'

// 31 January to 30 April is 89 days, or 2.9 average months, hence 3 entries; the start falls back
// to the 28th in February but doesn't skip that month.
test.each([
  ['2026-12-22', '2027-12-22', '202612', '202711', 12],
  ['2027-01-31', '2027-04-30', '202701', '202703', 3],
  ['2026-05-10', '2026-05-20', '202605', '202605', 1],
])('from %s to %s', (from, to, first, last, count) => {
  const months = monthsBetween(from, to)
  expect([months[0].id, months.at(-1)?.id, months.length]).toEqual([first, last, count])
})

test('days stand under their weekday; only those with a record can be chosen', () => {
  const [month] = monthsBetween('2026-12-22', '2027-01-22')
  // The 21st has a record but lies before minDate, so only the 24th can be chosen.
  const records = [{ id: '20261221' }, { id: '20261224', priceStr: '¥58' }]
  const days = daysOfMonth(month, { minDate: '2026-12-22', records, chosen: ['20261224'] })
  // 1 December 2026 is a Tuesday, so two blanks stand before it.
  expect(days.findIndex(({ dayStr }) => dayStr === '1')).toBe(2)
  expect(days.filter(({ disabled }) => !disabled)).toMatchObject([
    { dayStr: '24', priceStr: '¥58', active: true },
  ])
})
