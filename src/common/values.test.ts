import { expect, test } from 'vitest'
import { pageWithLists, withLists } from './values'

interface Goods {
  name?: string
  image?: { file_path: string }[]
  sku?: { days?: string[] }
}

test('an empty list is a list however the back end writes it, and nothing else becomes one', () => {
  const read = (goods: unknown) =>
    withLists({ goods } as { goods: Goods[] }, 'goods', 'goods.image', 'goods.sku.days').goods
  expect(read('')).toEqual([])
  expect(read({})).toEqual([])
  expect(read(undefined)).toBe(undefined)
  expect(read('售完')).toBe('售完')
  expect(read({ name: '茶' })).toEqual({ name: '茶' })
  expect(read([{ image: '' }, { image: {}, sku: { days: '' } }, { sku: '' }, {}])).toEqual([
    { image: [] },
    { image: [], sku: { days: [] } },
    { sku: '' },
    {},
  ])
  expect(withLists(null as { goods: Goods[] } | null, 'goods')).toBe(null)
})

test('a page of a long list has rows, also when none were sent', () => {
  const rows = (data: unknown) => pageWithLists({ data } as { data: Goods[] }, 'image').data
  expect([rows(''), rows({}), rows(undefined)]).toEqual([[], [], []])
  expect(rows([{ image: '' }])).toEqual([{ image: [] }])
})
