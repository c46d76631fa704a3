import { expect, test, vi } from 'vitest'
import { findRow } from './listRow'

/** 30 rows on 10 pages. */
const sheet = (page: number) => ({
  data: page > 10 ? [] : [page * 3, page * 3 + 1, page * 3 + 2],
  last_page: 10,
})
/** Tells only whether another page follows. */
const untold = (page: number) => ({ ...sheet(page), last_page: page < 10 ? page + 1 : page })

test.each([
  ['where it stood', 12, 4, sheet, 1],
  ['on the page before', 11, 4, sheet, 5],
  ['on the last page', 32, 1, sheet, 10],
  ['on the last page', 32, 1, untold, 10],
  ['nowhere', 99, 10, sheet, 10],
  ['nowhere', 99, 2, untold, 10],
])('a row is found %s: %i', async (_, row, near, list, requests) => {
  const fetchPage = vi.fn(async (page: number) => list(page))
  expect(await findRow(fetchPage, (one) => one === row, near)).toBe(row === 99 ? undefined : row)
  expect(fetchPage).toHaveBeenCalledTimes(requests)
})
