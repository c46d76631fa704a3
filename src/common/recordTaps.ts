import { tellIfLost } from './lostConnection'
import type { Numeric } from './records'
import { pause } from './timing'

/** A finger that taps twice means one tap. */
const DOUBLE_TAP = 500

/**
 * Taps that switch something of a record on or off, such as a like. Until one has been answered, further taps on the
 * same record count for nothing: the second would take back what the first did. Gives the answer, or nothing if there
 * was none.
 */
export class RecordTaps {
  private busy = new Set<string>()

  async send<Value>(id: Numeric, request: () => Promise<Value>) {
    const key = String(id)
    if (this.busy.has(key)) return undefined
    this.busy.add(key)
    const doubleTap = pause(DOUBLE_TAP)
    try {
      return await request()
    } catch (failure) {
      tellIfLost(failure)
      return undefined
    } finally {
      doubleTap.then(() => this.busy.delete(key))
    }
  }
}
