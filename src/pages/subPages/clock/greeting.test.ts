/*
 * Checks the greeting around the hours where it changes: each limit already belongs to the later
 * greeting.
 */
import { expect, test } from 'vitest'
import { greetingAt } from './greeting'

test.each([
  [0, '晚上好，'],
  [5, '晚上好，'],
  [6, '早上好，'],
  [10, '早上好，'],
  [11, '中午好，'],
  [12, '中午好，'],
  [13, '下午好，'],
  [18, '晚上好，'],
  [22, '晚上好，'],
  [23, '你好，'],
])('at %i people are greeted with "%s"', (hour, words) => {
  expect(greetingAt(hour)).toBe(words)
})
