import { reactive } from 'vue'
import type { Numeric } from '@/common/records'
import { isMissing, isSame } from '@/common/values'

const countOf = (ids: Numeric[], id: Numeric) => ids.filter((one) => isSame(one, id)).length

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
    readonly idOf: (row: Row) => Numeric | undefined,
  ) {
    this.ticked = rows.map(() => false)
  }

  toggle(place: number) {
    const id = this.idOf(this.rows[place])
    if (isMissing(id)) return
    this.ticked[place] = !this.ticked[place]
    if (this.ticked[place]) return void this.ids.push(id)
    const isWanted = this.rows.some((row, at) => this.ticked[at] && isSame(this.idOf(row), id))
    if (isWanted && countOf(this.ids, id) === 1) return
    const first = this.ids.findIndex((one) => isSame(one, id))
    this.ids.splice(first, 1)
  }

  toggleAll() {
    if (this.isAll) return this.clear()
    this.isAll = true
    this.rows.forEach((row, place) => {
      const id = this.idOf(row)
      this.ticked[place] = !isMissing(id)
      if (!isMissing(id) && !countOf(this.ids, id)) this.ids.push(id)
    })
  }

  /** Ticks what can still be ticked of these ids. */
  restore(ids: Numeric[], canTick: (row: Row) => boolean = () => true) {
    this.clear()
    this.rows.forEach((row, place) => {
      if (canTick(row) && ids.some((id) => isSame(this.idOf(row), id))) this.toggle(place)
    })
    this.isAll = this.rows.length > 0 && this.ticked.every(Boolean)
  }

  clear() {
    this.ids = []
    this.isAll = false
    this.ticked = this.rows.map(() => false)
  }
}

export const tickRows = <Row>(rows: Row[], idOf: (row: Row) => Numeric | undefined) =>
  reactive(new Ticks(rows, idOf)) as Ticks<Row>
