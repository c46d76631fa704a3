import { expect, test } from 'vitest'
import type { ReserveInfo } from './api'
import { calendarDays, dayTile, isBookedFor, rangeLimits, slashedDay } from './days'

const stamp = (day: number) => Date.UTC(2025, 0, day, -8) / 1000
const row = (day: number, given = {}) => ({
  id: day,
  ymd: `202501${String(day).padStart(2, '0')}`,
  ymd_c: stamp(day),
  text: '余',
  kucun: 3,
  ...given,
})
const daysOf = (limits: ReturnType<typeof rangeLimits>) =>
  [limits.min, limits.max].map((day) => day && slashedDay(day.getTime()))

test('days with stock or a price stand in the calendar; a range may end on the day after the last free one', () => {
  const rows = [
    row(4, { kucun: '0' }),
    row(5),
    row(6, { kucun: 0, pay_text: '已约满' }),
    row(7, { id: '' }),
    row(8, { kucun: '2' }),
    row(9, { kucun: '' }),
    row(10, { kucun: '0' }),
  ]
  expect(calendarDays(rows).map(({ id, priceStr, payText }) => [id, priceStr, payText])).toEqual([
    ['20250105', '余: 3', undefined],
    ['20250106', '余: 0', '已约满'],
    ['20250108', '余: 2', undefined],
  ])
  expect(daysOf(rangeLimits(rows))).toEqual(['2025/01/05', '2025/01/09'])
  expect(rangeLimits([row(4, { kucun: 0 })])).toEqual({})
})

test('a tile names the day as people write it', () => {
  expect(dayTile(row(5))).toEqual({ date: '2025/1/5', weekday: '星期日', kucun: 3 })
})

test.each([
  ['booked', {}, true],
  ['under review', { audit_status: '2' }, true],
  ['refused', { audit_status: 3 }, false],
  ['for another day', { reserve_time: stamp(6) }, false],
  ['at another store', { store: [{ name: '城东店' }] }, false],
  ['at a store that is not told', { store: [] }, true],
  ['none', { apply_id: undefined }, false],
])(
  'a wish whose answer was lost has been heard or not: the appointment that stands is %s',
  (_, given, heard) => {
    const booked = {
      apply_id: 7,
      audit_status: 1,
      reserve_time: stamp(5),
      store: [{ name: '城西店' }],
      ...given,
    }
    expect(isBookedFor(booked as ReserveInfo, { time: '2025/01/05', store: '城西店' })).toBe(heard)
  },
)
