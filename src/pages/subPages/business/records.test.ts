import { expect, test } from 'vitest'
import { clerkOptions, goodsOptions, timeRange } from './records'

const seconds = (time: string) => Date.parse(`${time}+08:00`) / 1000

test('one day reaches from its first second to its last; an end before the start is none', () => {
  const day = `${seconds('2026-02-28T00:00:00')},${seconds('2026-02-28T23:59:59')}`
  expect(timeRange('2026-02-28', '2026-02-28')).toBe(day)
  expect(timeRange('2026-03-01', '2026-02-28')).toBeUndefined()
})

test('clerks of the chosen store, each once and in their order', () => {
  const stores = [
    {
      id: 1,
      user: [
        { mid: 12, name: '周' },
        { mid: '3', name: '林' },
      ],
    },
    { id: 2, user: [{ mid: '12', name: '周' }] },
    { id: 3 },
  ]
  const names = (store: number | string) => clerkOptions(stores, store).map(({ text }) => text)
  expect(names(0)).toEqual(['所有店员', '后台核销', '林', '周'])
  expect(names('2')).toEqual(['所有店员', '后台核销', '周'])
})

test('a long name is cut, but no character in halves', () => {
  const [, { text }] = goodsOptions([{ goods_id: 1, goods_name: '🍜'.repeat(21) }])
  expect(text).toBe('🍜'.repeat(20))
})
