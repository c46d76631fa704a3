import { textOf, type Basis } from './basis'
import { reasonOf } from './lostConnection'
import type { Shown } from './matters'
import type { PagedList } from './pagedList'
import type { PageOf } from './records'
import { pause } from './timing'
import { toNumber } from './values'

type FetchPage<Row> = (page: number) => Promise<PageOf<Row> | null>

/** How many pages are asked for at the same time. */
const AT_ONCE = 5

const isLast = (sheet: PageOf<unknown> | null, page: number) => toNumber(sheet?.last_page) <= page

/** Asks for pages until one has the row. `near`: the page that is most likely to have it. */
export const findRow = async <Row>(fetchPage: FetchPage<Row>, isMeant: (row: Row) => boolean, near = 1) => {
  const first = await fetchPage(near)
  let found = first?.data.find(isMeant)
  // How many pages there are is known only at the last one: some lists merely say that another follows.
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
  /** The lists that may have it by now: an order that somebody has sent is gone from those to be sent. */
  places?: FetchPage<Row>[]
  /** A record that tells more than the list. If what the list `shows` of it has changed, `refresh` reads the list. */
  own?: { read: () => Promise<Row>; shows: (row: Row) => unknown; refresh: () => unknown }
}

type RowList<Row> = Pick<PagedList<Row>, 'rows' | 'askedAt' | 'refusal' | 'failed' | 'loading' | 'hasGaps'> &
  Pick<PagedList<Row>, 'changed' | 'pageOf' | 'reload' | 'more'>

/** How long a deleted row can still be seen. */
const LEAVING = 500

/** A row of a list with which somebody does something. `PagedList.row` creates it for `Submission.change`. */
export class ListRow<Row> implements Shown {
  askedAt: number
  refusal = ''
  /** What was done with it may have taken it out of its list, so that it needn't be found again. */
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

  /** Nothing where it is gone. */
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

  private async readList(isQuiet?: boolean) {
    const { list, isMeant, mayLeave } = this
    await list.reload(isQuiet)
    // New rows may have pushed it onto the next page.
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
    // Its gap in the back end's list moves all further rows up.
    if (!now || this.reader.places) list.hasGaps = true
  }

  /** Shows it as it is `now` without asking for it; `null` where it is gone. */
  async become(now: Row | null) {
    const { list } = this
    if (now) {
      this.put(now)
      list.changed.set(this.id, Date.now())
    } else list.hasGaps = true
    // An answer that is on its way would show it as it was before.
    if (list.loading) list.reload(true)
    if (now) return
    await pause(LEAVING)
    this.put()
  }
}
