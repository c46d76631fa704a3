import { expect, test } from 'vitest'
import { birthdayText } from './birthday'

const beginning = (day: string, zone: string) => Date.parse(`${day}T00:00:00${zone}`) / 1000

test.each([
  ['1990-01-02', '+08:00'],
  // Summer time.
  ['1988-07-01', '+09:00'],
  ['1965-03-09', '+08:00'],
  ['1975-12-31', '+08:00'],
])('the birthday %s stays the same day everywhere', (day, zone) => {
  expect(birthdayText(beginning(day, zone))).toBe(day)
  expect(birthdayText(String(beginning(day, zone)))).toBe(day)
})

test.each([0, '0', '', null, undefined])('%j is no birthday', (stored) => {
  expect(birthdayText(stored)).toBe('')
})
