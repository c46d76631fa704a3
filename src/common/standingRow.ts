import type { PagedList } from './pagedList'
import type { PageOf } from './records'
import { SingleRecord } from './singleRecord'
import { toNumber } from './values'

type FetchPage<Row> = (page: number) => Promise<PageOf<Row> | null>

/** `near`: the page on which it stood the last time. */
const find = async <Row>(fetchPage: FetchPage<Row>, isMeant: (row: Row) => boolean, near: number) => {
  const first = await fetchPage(near)
  const found = first?.data.find(isMeant)
  if (found) return found
  for (let page = 1, last = 1; page <= last; page += 1) {
    const sheet = page === near ? first : await fetchPage(page)
    const row = sheet?.data.find(isMeant)
    if (row) return row
    last = toNumber(sheet?.last_page)
  }
  return undefined
}

/**
 * A row that somebody acts on, read by itself, in the first of `places` that has it: what was just done with it may have
 * taken it out of its list. The list stays as it stands there, and shows the row as it is now.
 */
export const standingRow = <Row extends object>(
  list: Pick<PagedList<Row>, 'rows' | 'hasGaps' | 'askedAt' | 'pageOf'>,
  row: Row,
  isMeant: (row: Row) => boolean,
  places: FetchPage<Row>[],
) => {
  const near = list.pageOf(list.rows.findIndex(isMeant))
  const load = async () => {
    for (const place of places) {
      const now = await find(place, isMeant, near)
      if (now) return { row: now }
    }
    return {}
  }
  const follow = ({ row: now }: { row?: Row }) => {
    list.rows = list.rows.flatMap((one) => (isMeant(one) ? (now ?? []) : one))
    // The back end's further pages may have moved up.
    list.hasGaps = true
  }
  return new SingleRecord<{ row?: Row }>(load, { row }, list.askedAt, follow)
}
