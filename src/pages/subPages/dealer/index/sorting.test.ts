import { expect, test } from 'vitest'
import { sortedBy, startSorting, type SortKey } from './sorting'

test('taps on a key turn its order about, and only one key counts', () => {
  const keys: SortKey[] = ['create_time', 'total_sales', 'total_sales', 'total_sales', 'rebate_commission']
  let sorting = startSorting()
  const orders = keys.map((key) => {
    sorting = sortedBy(sorting, key)
    const asked = Object.entries(sorting).filter(([, order]) => order)
    return asked.map((pair) => pair.join(' ')).join()
  })
  expect(orders).toEqual([
    'create_time asc',
    'total_sales desc',
    'total_sales asc',
    'total_sales desc',
    'rebate_commission desc',
  ])
})
