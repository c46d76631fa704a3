import { expect, test } from 'vitest'
import { firstSort, storeTitle } from './ranking'

test.each([
  ['title', '青禾小馆'],
  [['name'], '武林店'],
  [['title', 'name'], '青禾小馆 武林店'],
  [undefined, ''],
])('a store is called as the operator wants it: %o', (style, title) => {
  expect(storeTitle({ id: 1, bus_id: 2, business_name: '青禾小馆', name: '武林店' }, style)).toBe(title)
})

test.each([
  ['3', 1],
  ['9', 0],
  ['', 0],
])('opened for kind %o', (asked, place) => {
  expect(firstSort([{ sort_id: 1 }, { sort_id: 3 }], asked)).toBe(place)
})
