import type { Basis } from '@/common/basis'
import type { Shown } from '@/common/matters'
import { SingleRecord } from '@/common/singleRecord'

interface Listed<Row> {
  list: Shown
  /** Reads the row by itself: the list, read anew, may have lost it to the next page. */
  load: () => Promise<Row>
  /** What it costs, nothing once it is settled. */
  owed: (row: Row) => unknown
  /** Shows the list as it is now. */
  refresh: () => unknown
}

/** What somebody goes by who pays for a row of a list. */
export const listedBasis = <Row>(row: Row, { list, load, owed, refresh }: Listed<Row>): Basis => {
  const owedBy = (one: Row | null) => one && owed(one)
  const follow = (now: Row, before: Row | null) => owedBy(now) !== owedBy(before) && refresh()
  const record = new SingleRecord(load, row, list.askedAt, follow)
  return { record, facts: () => owedBy(record.value) }
}
