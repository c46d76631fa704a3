import { reactive } from 'vue'
import { ListRow, type RowReader } from './listRow'
import { reasonOf, tellIfLost } from './lostConnection'
import { Newest, Readings } from './newest'
import type { PageOf } from './records'
import { isSame, listOf, toNumber } from './values'

/** A list without pages comes as a plain array. */
type Sheet<Row> = PageOf<Row> | Row[] | null | undefined
/** `size` is given where the page may hold another number of rows. */
type Load<Answer> = (page: number, size?: number) => Promise<Answer>
type Take<Answer> = (answer: NonNullable<Answer>) => void

/** What the drawing of a list needs to know of it. */
export interface ListProgress {
  rows: unknown[]
  loading: boolean
  failed: boolean
  loaded: boolean
  /** For a moment after an answer no further page is asked for. */
  resting: boolean
  readonly finished: boolean
  readonly isEmpty: boolean
  more(): Promise<void>
}

/**
 * A list that grows page by page. A failed page, of a refresh too, is asked for again at the next end of the list,
 * and an answer of an earlier choice or refresh is dropped.
 *
 *     data: () => ({ list: pagedList<Order>() }),
 *     page: { load() { this.list.open((page) => fetchOrders({ page, type: this.type })) } }
 *
 * `ListState`, below the rows, draws its loading, its failures and its end, and asks for the next page. A page that
 * loads whenever it shows calls `use` once and `refresh` on every `show`.
 *
 * What comes along with the rows, such as their totals, is handed on with each first page that the list takes:
 *
 *     this.list.open((page) => fetchRecords({ page }), (answer) => (this.totals = answer))
 */
export class PagedList<Row> {
  rows: Row[] = []
  loading = false
  /** The last request ended without an answer. */
  failed = false
  /** An answer has been taken since the last reset. */
  loaded = false
  /** Why the back end refused the last request; it has told the person. */
  refusal = ''
  resting = false
  /** The last page that has been taken. */
  page = 0
  lastPage = 1
  total = 0
  /** Rows that still stand here are gone from the back end's list: its further pages have moved up. */
  hasGaps = false
  /** When the first of these rows were asked for. */
  askedAt = 0
  /** When rows were changed that are newer than their list. */
  changed = new Map<string, number>()
  /** The page that has been taken last holds as many rows as a page may have. */
  isFull = false
  /** How many rows the first page had when it was asked for alone. */
  private pageSize = 0
  /** The page that was asked for last, and its size if it has one of its own. */
  private asked: [page: number, size?: number] = [0]
  /** The first page is wanted as soon as the list has rested. */
  private isDue = false
  private newest = new Newest()
  private readings = new Readings()
  private load: Load<Sheet<Row>> = () => Promise.resolve(null)
  private take?: Take<unknown>

  /** `rest`: milliseconds between an answer and the next further page. */
  constructor(private rest = 0) {}

  get finished() {
    return this.loaded && this.page >= this.lastPage
  }

  get isEmpty() {
    return this.loaded && !this.rows.length
  }

  /**
   * For whatever is done with a row: where it stands then, and how it is read again (`Submission.change`). `id` names it.
   */
  row(row: Row, id: keyof Row | ((row: Row) => unknown), reader?: RowReader<Row>) {
    const idOf = (one: Row) => (typeof id === 'function' ? id(one) : one[id])
    const name = idOf(row)
    return new ListRow<Row>(this, String(name), (one) => isSame(idOf(one), name), row, reader)
  }

  /** On which of the back end's pages the row at this place stood. */
  pageOf(place: number) {
    return Math.floor(Math.max(place, 0) / (this.pageSize || 1)) + 1
  }

  /** Another list, which will be asked for in a moment; what is still on its way no longer counts. */
  clear() {
    this.newest.drop()
    Object.assign(this, { rows: [], loaded: false, failed: false, page: 0, total: 0 })
    Object.assign(this, { loading: false, resting: false })
  }

  /** A request is on its way, or has just ended. */
  get busy() {
    return this.loading || this.resting
  }

  /** Another list: another tab, another search. Its rows come from `load`. */
  open<Answer extends Sheet<Row>>(load: Load<Answer>, take?: Take<Answer>) {
    this.clear()
    this.use(load, take)
    return this.refresh()
  }

  /** Says where the rows come from, without asking for them yet. */
  use<Answer extends Sheet<Row>>(load: Load<Answer>, take?: Take<Answer>) {
    this.load = load
    this.take = take as Take<unknown>
  }

  /** Asks for the first page again; the rows stay until it is here. */
  refresh(isQuiet = false) {
    return this.fetch(1, undefined, isQuiet)
  }

  /** The same for a list that rests: what is chosen while it is busy is asked for once, right afterwards. */
  renew() {
    if (!this.busy) return this.refresh()
    this.isDue = true
  }

  /** Asks again for all pages that stand there, in one request: the person keeps their place in the list. */
  reload(isQuiet = false) {
    // Whole pages: the next one goes on behind them, also where the list has become shorter meanwhile.
    return this.fetch(1, this.page > 1 ? this.page * this.pageSize : undefined, isQuiet)
  }

  /** Asks for the next page, unless one is on its way or the list has ended. */
  async more() {
    if (this.loading || this.resting) return
    if (this.failed) await this.fetch(...this.asked)
    else if (!this.finished) await (this.hasGaps ? this.reload(true) : this.fetch(this.page + 1))
  }

  /** Where the list is asked for anew meanwhile, it ends with that. */
  private fetch(...question: [page: number, size?: number, isQuiet?: boolean]) {
    return this.readings.end(this.read(...question))
  }

  private async read(page: number, size?: number, isQuiet = false) {
    const isNewest = this.newest.next()
    const askedAt = Date.now()
    this.asked = [page, size]
    this.loading = true
    this.failed = false
    this.refusal = ''
    this.resting = false
    this.isDue &&= page !== 1
    try {
      const answer = await this.load(page, size)
      if (!isNewest()) return
      if (page === 1 && answer) this.take?.(answer)
      const sheet = Array.isArray(answer) ? { data: answer, last_page: page } : answer
      const rows = listOf(sheet?.data)
      this.rows = page === 1 ? rows : [...this.rows, ...rows]
      if (page === 1) Object.assign(this, { askedAt, hasGaps: false })
      if (page === 1 && !size) this.pageSize = rows.length
      const last = toNumber(sheet?.last_page) || page
      if (!size) this.page = page
      // Pages of another size were counted: all that counts is whether more follow.
      this.lastPage = size ? this.page + (last > 1 ? 1 : 0) : last
      this.total = toNumber(sheet?.total)
      this.isFull = rows.length > 0 && rows.length === toNumber(sheet?.per_page)
      this.loaded = true
      if (this.rest) this.pause(isNewest)
    } catch (failure) {
      if (!isNewest()) return
      this.failed = true
      this.refusal = reasonOf(failure)
      // The old rows still stand there, as if they were what has just been asked for.
      if (page === 1 && this.rows.length && !isQuiet) tellIfLost(failure)
    } finally {
      if (isNewest()) this.settle()
    }
  }

  private settle() {
    this.loading = false
    if (this.isDue && !this.resting) this.refresh()
  }

  private pause(isNewest: () => boolean) {
    this.resting = true
    setTimeout(() => {
      if (!isNewest()) return
      this.resting = false
      this.settle()
    }, this.rest)
  }
}

/** `rest`: milliseconds after each answer in which no further page is asked for. */
export const pagedList = <Row>(rest = 0) => reactive(new PagedList<Row>(rest)) as PagedList<Row>

/** For answers that don't say how many pages there are: a page with fewer rows than it may have is the last. */
export const untilShort = <Row>(rows: Row[] | undefined, page: number, size: number): PageOf<Row> => {
  const data = listOf(rows)
  return { data, last_page: data.length < size ? page : page + 1 }
}

/** For answers that only tell how many rows there are in all. */
export const untilTotal = <Row>(
  { data, total }: Pick<PageOf<Row>, 'data' | 'total'>,
  size: number,
): PageOf<Row> => ({
  data: listOf(data),
  total,
  last_page: Math.ceil(toNumber(total) / size),
})
