import type { Shown } from '@/common/matters'
import type { PagedList } from '@/common/pagedList'

type List<Row> = Pick<PagedList<Row>, 'askedAt' | 'refusal' | 'failed' | 'rows' | 'reload' | 'more'>

/** A row of a list that is read again; new rows may have pushed it onto the next page. */
export const listedRow = <Row>(list: List<Row>, isMeant: (row: Row) => boolean): Shown => ({
  get askedAt() {
    return list.askedAt
  },
  get refusal() {
    return list.refusal
  },
  async refresh(isQuiet) {
    await list.reload(isQuiet)
    if (!list.failed && !list.rows.some(isMeant)) await list.more()
  },
})
