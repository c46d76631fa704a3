/*
 * Checks how readRange understands a range header, for a body whose last byte is number 99.
 */
import { expect, test } from 'vitest'
import { readRange } from './media'

test.each([
  [undefined, undefined],
  ['bytes=0-', [0, 99]],
  ['bytes=40-59', [40, 59]],
  ['bytes=90-500', [90, 99]],
  ['bytes=-10', [90, 99]],
  ['bytes=100-', false],
])('a player that asks for %s gets %j of a hundred bytes', (header, bytes) => {
  expect(readRange(header, 100)).toEqual(bytes)
})
