import type { Shown } from './matters'
import type { Numeric } from './records'

/**
 * Rows that are changed in place after a success: they are newer than their list, which isn't read again.
 *
 *     matter: { name: `clerk ${id}`, guess: '…', record: this.changed.recordOf(id, this.list) }
 */
export class ChangedRows {
  private times = new Map<string, number>()

  /** The row shows how it is now. */
  note(id: Numeric) {
    this.times.set(String(id), Date.now())
  }

  recordOf(id: Numeric, list: Shown): Shown {
    const { times } = this
    return {
      get askedAt() {
        return Math.max(list.askedAt, times.get(String(id)) ?? 0)
      },
      refresh: (isQuiet) => list.refresh(isQuiet),
    }
  }
}
