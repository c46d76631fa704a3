import { textOf, type Basis } from './basis'
import { reasonOf } from './lostConnection'
import type { Shown } from './matters'
import type { PagedList } from './pagedList'
import type { PageOf } from './records'
import { pause } from './timing'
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

/** How a row is read without the rest of its list. */
export interface RowReader<Row> {
  /** Lists that may have it by now: what was done with it before may have taken it out of its own. */
  places?: FetchPage<Row>[]
  /** Its own record, which the list doesn't hold: where what it `shows` is new, `refresh` reads the list. */
  own?: { read: () => Promise<Row>; shows: (row: Row) => unknown; refresh: () => unknown }
}

type RowList<Row> = Pick<PagedList<Row>, 'rows' | 'askedAt' | 'refusal' | 'failed' | 'loading' | 'hasGaps'> &
  Pick<PagedList<Row>, 'changed' | 'pageOf' | 'reload' | 'more'>

/** How long a row that is gone still stands there. */
const LEAVING = 500

/** A row of a list that somebody acts on, handed out by `PagedList.row`; `Submission.change` does the rest. */
export class ListRow<Row> implements Shown {
  askedAt: number
  refusal = ''
  /** What was done with it may have taken it out of its list: from then on nobody looks for it anywhere else. */
  mayLeave = false

  constructor(
    private readonly list: RowList<Row>,
    private readonly id: string,
    private readonly isMeant: (row: Row) => boolean,
    private last: Row | undefined,
    private readonly reader: RowReader<Row> = {},
  ) {
    this.askedAt = Math.max(list.askedAt, list.changed.get(id) ?? 0)
  }

  /** As it stands now; nothing where it is gone. */
  get value() {
    return (this.reader.own ? undefined : this.list.rows.find(this.isMeant)) ?? this.last
  }

  /** `facts`: what people decide by. */
  basis(facts: (row: Row) => unknown): Basis {
    return { record: this, facts: () => this.value && facts(this.value) }
  }

  async refresh(isQuiet?: boolean) {
    const { places, own } = this.reader
    if (!own && (!places || this.mayLeave)) return this.readList(isQuiet)
    const askedAt = Date.now()
    const before = this.last
    this.refusal = ''
    try {
      const now = own ? await own.read() : await this.seek(places!)
      if (own && !now) return
      Object.assign(this, { last: now, askedAt })
    } catch (failure) {
      this.refusal = reasonOf(failure)
      return
    }
    if (!own) this.put(this.last)
    else if (textOf(own.shows(this.last!)) !== textOf(before && own.shows(before))) await own.refresh()
  }

  /** People keep their place in the list. New rows may have pushed this one onto the next page. */
  private async readList(isQuiet?: boolean) {
    const { list, isMeant, mayLeave } = this
    await list.reload(isQuiet)
    if (!mayLeave && !list.failed && !list.rows.some(isMeant)) await list.more()
    Object.assign(this, { last: list.rows.find(isMeant), askedAt: list.askedAt, refusal: list.refusal })
  }

  private async seek(places: FetchPage<Row>[]) {
    const near = this.list.pageOf(this.list.rows.findIndex(this.isMeant))
    for (const place of places) {
      const row = await findRow(place, this.isMeant, near)
      if (row) return row
    }
    return undefined
  }

  private put(now?: Row) {
    const { list, isMeant } = this
    list.rows = list.rows.flatMap((one) => (isMeant(one) ? (now ?? []) : one))
    // The back end's further pages may have moved up.
    if (!now || this.reader.places) list.hasGaps = true
  }

  /** Shows what has become of it, without another request: `null` where it is gone. */
  async become(now: Row | null) {
    const { list } = this
    if (now) {
      this.put(now)
      list.changed.set(this.id, Date.now())
    } else list.hasGaps = true
    // An answer from before would take it back.
    if (list.loading) list.reload(true)
    if (now) return
    await pause(LEAVING)
    this.put()
  }
}
