import { expect, test } from 'vitest'
import { Ticks } from './ticks'

type Tap = number | 'all'

test.each<[string, Tap[], unknown[]]>([
  ['one by one, an order of two goods counts twice', [0, 1, 2], [7, '7', 8]],
  ['all, each order once', ['all'], [7, 8]],
  ['all but one of two goods of an order: the order stays', ['all', 0], [7, 8]],
  ['all but both goods of an order', ['all', 0, 1], [8]],
  ['both goods of an order, then one of them no more', [0, 1, 0], ['7']],
  ['one and the same row twice', [2, 2], []],
  ['all twice, with a row less in between', ['all', 2, 'all'], []],
  ['a row without an order', [3], []],
])('ticked: %s', (_, taps, ids) => {
  const rows = [{ order_id: 7 }, { order_id: '7' }, { order_id: 8 }, {}] as { order_id?: number }[]
  const ticks = new Ticks(rows, ({ order_id }) => order_id)
  for (const tap of taps) {
    if (tap === 'all') ticks.toggleAll()
    else ticks.toggle(tap)
  }
  expect(ticks.ids).toEqual(ids)
})
