import { reactive } from 'vue'
import type { Numeric } from '@/common/records'
import { isMissing, isSame } from '@/common/values'

/** Rows that can be ticked, and the ids that are sent for them: rows that share an id are ticked together. */
export class Ticks<Row> {
  ids: Numeric[] = []
  isAll = false

  constructor(
    readonly rows: Row[],
    readonly idOf: (row: Row) => Numeric | undefined,
  ) {}

  isTicked(row: Row) {
    return this.ids.some((id) => isSame(this.idOf(row), id))
  }

  toggle(row: Row) {
    const id = this.idOf(row)
    if (this.isTicked(row)) this.ids = this.ids.filter((one) => !isSame(one, id))
    else if (!isMissing(id)) this.ids.push(id)
  }

  toggleAll() {
    const isAll = !this.isAll
    this.ids = []
    this.isAll = isAll
    if (isAll) for (const row of this.rows) if (!this.isTicked(row)) this.toggle(row)
  }

  /** Ticks what can still be ticked of these ids. */
  restore(ids: Numeric[], canTick: (row: Row) => boolean = () => true) {
    const isMeant = (row: Row) => canTick(row) && ids.some((id) => isSame(this.idOf(row), id))
    this.ids = []
    for (const row of this.rows) if (isMeant(row) && !this.isTicked(row)) this.toggle(row)
    this.isAll = this.rows.length > 0 && this.rows.every((row) => this.isTicked(row))
  }
}

export const tickRows = <Row>(rows: Row[], idOf: (row: Row) => Numeric | undefined) =>
  reactive(new Ticks(rows, idOf)) as Ticks<Row>
