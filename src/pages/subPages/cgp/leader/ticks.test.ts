/*
 * Checks which ids are left ticked after a series of taps, given as row indexes or as 'all'.
 */
import { expect, test } from 'vitest'
import { Ticks } from './ticks'

type Tap = number | 'all'

test.each<[string, Tap[], unknown[]]>([
  ['one of two goods of an order, and another order', [0, 2], [7, 8]],
  ['all, each order once', ['all'], [7, 8]],
  ['all but one of two goods of an order: both go', ['all', 0], [8]],
  ['an order by one of its goods, and no more by the other', [0, 1], []],
  ['one and the same row twice', [2, 2], []],
  ['all twice, with a row less in between', ['all', 2, 'all'], []],
  ['a row without an order', [3], []],
])('ticked: %s', (_, taps, ids) => {
  // Rows 0 and 1 carry the same order, once as a number and once as a string, so they must count
  // as one id; row 3 has none and stays unticked.
  const rows = [{ order_id: 7 }, { order_id: '7' }, { order_id: 8 }, {}] as { order_id?: number }[]
  const ticks = new Ticks(rows, ({ order_id }) => order_id)
  for (const tap of taps) {
    // Unticking a single row leaves isAll true, so a second 'all' clears the rest.
    if (tap === 'all') ticks.toggleAll()
    else ticks.toggle(rows[tap])
  }
  expect(ticks.ids).toEqual(ids)
})
