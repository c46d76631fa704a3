import { expect, test } from 'vitest'
import { parseRoute } from '@/platform/routes'
import { nextSort, rangeText, readWishes, resultsRoute, searchParams, type Wishes } from './search'

const wishes: Wishes = {
  hotelType: 2,
  calendarData: { startDate: '2026-05-03', endDate: '2026-05-05' },
  num: 3,
  keyword: '湖&山=100%',
  priceRange: [100, 500, -1],
}
const plain = { location: {}, distance: '', price: '' } as const

test('the search form arrives at the results as it was filled in', () => {
  const read = readWishes(parseRoute(resultsRoute(wishes, 4)).options)
  expect(read).toMatchObject(wishes)
  expect(read.calendarData).toMatchObject({ startMonth: 5, startDay: 3, endDay: 5, dayLength: 2 })
  const anyPrice = resultsRoute({ ...wishes, priceRange: [] }, 0)
  expect(readWishes(parseRoute(anyPrice).options).priceRange).toEqual([])
  expect(readWishes({ num: '0' })).toMatchObject({ num: 1, hotelType: 1, calendarData: {}, priceRange: [] })
})

test.each([
  [[100, 500, -1], { min_price: 100, max_price: -1 }, '￥100~￥500以上'],
  [[100, 300], { min_price: 100, max_price: 300 }, '￥100~￥300'],
  [[], { min_price: undefined, max_price: undefined }, ''],
])('prices %j', (priceRange, asked, text) => {
  expect(searchParams({ ...wishes, priceRange }, plain)).toMatchObject(asked)
  expect(rangeText(priceRange)).toBe(text)
})

test('taps on a way of sorting lead from near to far and back to none', () => {
  const first = nextSort('')
  const states = [first, nextSort(first), nextSort(nextSort(first))]
  const typesOf = (kind: 'distance' | 'price') =>
    states.map((state) => searchParams(wishes, { ...plain, [kind]: state }).sort_type)
  expect([typesOf('distance'), typesOf('price')]).toEqual([
    [0, 1, undefined],
    [2, 3, undefined],
  ])
  expect(searchParams(wishes, plain).start_time).toBe(Date.parse('2026-05-03T00:00+08:00'))
})
