/*
 * Checks that one day written in several ways gives the same UTC midnight, and that an empty or
 * absent text gives an empty string.
 */
import { expect, test } from 'vitest'
import { dayStamp } from './days'

test.each([
  ['2024-05-01', 1714521600000],
  ['2024-05-01 00:00:00', 1714521600000],
  ['2024/5/1', 1714521600000],
  ['2024年05月01日', 1714521600000],
  ['', ''],
  [undefined, ''],
])('the day of %j', (text, stamp) => {
  expect(dayStamp(text)).toBe(stamp)
})
