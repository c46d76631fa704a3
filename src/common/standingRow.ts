import type { PagedList } from './pagedList'
import type { PageOf } from './records'
import { SingleRecord } from './singleRecord'
import { toNumber } from './values'

type FetchPage<Row> = (page: number) => Promise<PageOf<Row> | null>

/** Pages that are asked for at the same time. */
const AT_ONCE = 5

const isLast = (sheet: PageOf<unknown> | null, page: number) => toNumber(sheet?.last_page) <= page

/** Reads little further than to the page that has the row. `near`: where it is most likely to stand. */
export const findRow = async <Row>(fetchPage: FetchPage<Row>, isMeant: (row: Row) => boolean, near = 1) => {
  const first = await fetchPage(near)
  let found = first?.data.find(isMeant)
  // Some lists tell only whether another page follows.
  let end = isLast(first, near) ? near - 1 : Infinity
  for (let start = 1; !found && start <= end; start += AT_ONCE) {
    const length = Math.min(AT_ONCE, end - start + 1)
    const pages = Array.from({ length }, (_, place) => start + place).filter((page) => page !== near)
    const sheets = await Promise.all(pages.map(fetchPage))
    found = sheets.flatMap((sheet) => sheet?.data ?? []).find(isMeant)
    if (sheets.some((sheet, place) => isLast(sheet, pages[place]))) end = 0
  }
  return found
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
      const now = await findRow(place, isMeant, near)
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
