import { expect, test } from 'vitest'
import { centreTabs, goodsQuery, SORT_ITEMS, sortAfterTap, type SortValue } from './sorting'

const tapped = (...ids: string[]) =>
  ids.reduce<SortValue[]>((values, id) => {
    const item = SORT_ITEMS.find((one) => one.id === id)!
    return [...values, sortAfterTap(item, values.at(-1) ?? {})]
  }, [])

test('taps on an order turn it down, up and off, and leave no other one chosen', () => {
  expect(tapped('total_sales', 'total_sales', 'total_sales', 'total_sales')).toEqual(
    ['desc', 'asc', '', 'desc'].map((total_sales) => ({ total_sales })),
  )
  expect(tapped('all', 'total_sales', 'all', 'all')).toEqual([
    ...[{ all: 'desc' }, { total_sales: 'desc' }, { all: 'desc' }, { all: '' }],
  ])
  const both = sortAfterTap(SORT_ITEMS[1], { create_time: 'desc' }, false)
  expect(both).toEqual({ create_time: 'desc', total_sales: 'desc' })
})

test.each([
  ['rebate_commission', { create_time: 'desc' }, { rebate_commission: 'desc' }],
  ['3', { total_sales: 'asc' }, { category_id: '3', total_sales: 'asc' }],
  ['', {}, { category_id: '' }],
])('the tab "%s" with %j asks for %j', (tab, sort, query) => {
  expect(goodsQuery(tab, sort as SortValue)).toEqual(query)
})

test('without categories there is nothing to choose from', () => {
  expect(centreTabs([])).toEqual([])
  expect(centreTabs([{ category_id: 3, name: '鲜花' }]).map(({ id }) => id)).toEqual([
    ...['total_sales', 'rebate_commission', 'create_time', 3],
  ])
})
