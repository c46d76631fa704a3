import { reactive } from 'vue'
import type { Numeric } from '@/common/records'
import { isMissing, isSame } from '@/common/values'

/**
 * Rows that can be ticked, and the ids that are sent for them. Rows may share an id: it counts as long as one of them is
 * ticked.
 */
export class Ticks<Row> {
  ids: Numeric[] = []
  isAll = false
  ticked: boolean[]

  constructor(
    readonly rows: Row[],
    private idOf: (row: Row) => Numeric | undefined,
  ) {
    this.ticked = rows.map(() => false)
  }

  toggle(place: number) {
    const id = this.idOf(this.rows[place])
    if (isMissing(id)) return
    this.ticked[place] = !this.ticked[place]
    if (this.ticked[place]) this.ids.push(id)
    else this.drop(id)
  }

  toggleAll() {
    this.isAll = !this.isAll
    const ids = this.rows.map(this.idOf)
    this.ticked = ids.map((id) => this.isAll && !isMissing(id))
    if (!this.isAll) this.ids = []
    else for (const id of ids) if (!isMissing(id) && !this.count(id)) this.ids.push(id)
  }

  private count(id: Numeric) {
    return this.ids.filter((one) => isSame(one, id)).length
  }

  private drop(id: Numeric) {
    const isWanted = this.rows.some((row, place) => this.ticked[place] && isSame(this.idOf(row), id))
    if (isWanted && this.count(id) === 1) return
    this.ids.splice(
      this.ids.findIndex((one) => isSame(one, id)),
      1,
    )
  }
}

export const tickRows = <Row>(rows: Row[], idOf: (row: Row) => Numeric | undefined) =>
  reactive(new Ticks(rows, idOf)) as Ticks<Row>
