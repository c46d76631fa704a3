import { reactive } from 'vue'
import { isMissing, plainText } from './values'

/** Stands where people choose, once what they had picked is no longer offered. */
export const GONE = '原来所选的已不能选择，请重新选择'

/**
 * One of some rows that are read again and again. It is known by its id: others may have changed the order of the rows,
 * or taken it out.
 *
 *     data: () => ({ store: choice<{ id: Numeric }>(({ id }) => id) }),
 *     watch: { 'stores.value'(stores: Store[]) { this.store.propose(stores) } },
 *     computed: { chosen() { return this.store.among(this.stores.value) } },
 *
 * If it is gone, what the page has proposed gives way to another proposal, but what somebody has picked to nothing:
 * `isGone` says so. Where it comes back, it is chosen again.
 */
export class Choice<Known> {
  /** Of the chosen row, as a text; empty for none. */
  id = ''
  isPicked = false

  /** `idOf`: where rows have no id, what stands in them and tells them apart. */
  constructor(private readonly idOf: (row: Known) => unknown) {}

  pick(row: Known) {
    Object.assign(this, { id: plainText(this.idOf(row)), isPicked: true })
  }

  /** To be called with all that is offered, each time it has been read; `null`: nothing is proposed now. */
  propose<Row extends Known>(rows: Row[] | null | undefined, proposed: Row | null | undefined = rows?.[0]) {
    if (this.isPicked || this.among(rows)) return
    this.id = proposed ? plainText(this.idOf(proposed)) : ''
  }

  among<Row extends Known>(rows: Row[] | null | undefined) {
    return isMissing(this.id) ? undefined : rows?.find((row) => plainText(this.idOf(row)) === this.id)
  }

  isGone(rows: Known[] | null | undefined) {
    return Boolean(rows && this.isPicked && !this.among(rows))
  }
}

export const choice = <Known>(idOf: (row: Known) => unknown) => reactive(new Choice(idOf)) as Choice<Known>
