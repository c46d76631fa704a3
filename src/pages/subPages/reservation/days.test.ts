import { expect, test } from 'vitest'
import { dayFrom, saturdayAfter, startOfDay } from './days'

test('a day ends with the next one, also at the end of the year', () => {
  const day = dayFrom(new Date(2026, 11, 31, 23, 30))
  expect(day).toEqual({ dayLength: 1, startDate: '2026-12-31', endDate: '2027-01-01' })
  expect(startOfDay(day)).toBe(Date.parse('2026-12-31T00:00+08:00') / 1000)
})

test.each([
  [4, 9],
  [8, 9],
  [9, undefined],
  [10, undefined],
])('on 2026-05-%i the next Saturday is the %s', (day, saturday) => {
  expect(saturdayAfter(new Date(2026, 4, day, 23, 59))?.getDate()).toBe(saturday)
})
