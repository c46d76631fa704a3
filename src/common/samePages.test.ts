import { expect, test } from 'vitest'
import { pagedList } from './pagedList'
import { samePages } from './samePages'

test('a list that is read again keeps its length, and goes on behind it', async () => {
  let rows = Array.from({ length: 7 }, (_, index) => index + 1)
  const list = pagedList<number>()
  const fetchPage = (page: number) =>
    Promise.resolve({ data: rows.slice(page * 2 - 2, page * 2), last_page: Math.ceil(rows.length / 2) })
  await list.open(samePages(fetchPage))
  await list.more()
  rows = [0, ...rows]
  await list.reload()
  expect([list.rows, list.finished]).toEqual([[0, 1, 2, 3], false])
  await list.more()
  await list.more()
  expect([list.rows, list.finished]).toEqual([rows, true])
  rows = [0]
  await list.reload()
  expect([list.rows, list.finished]).toEqual([[0], true])
  rows = []
  await list.reload()
  expect(list.isEmpty && list.finished).toBe(true)
})
