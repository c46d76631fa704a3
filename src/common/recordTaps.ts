import type { OpenPage } from '@/platform/pages'
import { asSender, currentAsker } from './asker'
import { mayBeDone, tellIfLost } from './lostConnection'
import { Attempt, mayBegin, type Matter } from './matters'
import { pause } from './timing'

/** Two taps within this time are meant as one. */
const DOUBLE_TAP = 500

/**
 * Taps that switch something of a record on or off, such as a like. Until one has been answered, further taps on the
 * same record count for nothing: the second would take back what the first did. After a lost answer the record is read
 * again before the next one counts. Gives the answer, or nothing if there was none.
 */
export class RecordTaps {
  private busy = new Set<string>()

  async send<Value>(matter: Matter, request: () => Promise<Value>) {
    const { name } = matter
    if (this.busy.has(name)) return undefined
    this.busy.add(name)
    const { page } = currentAsker()
    const doubleTap = pause(DOUBLE_TAP)
    try {
      return (await mayBegin(matter)) ? await this.ask(matter, request, page) : undefined
    } finally {
      doubleTap.then(() => this.busy.delete(name))
    }
  }

  private async ask<Value>(matter: Matter, request: () => Promise<Value>, page?: OpenPage) {
    const attempt = new Attempt(matter)
    try {
      const answer = await asSender(request, page)
      // Nothing has to be remembered: the page shows the answer, and the next tap takes it back.
      attempt.end()
      page?.noteChange()
      return answer
    } catch (failure) {
      if (mayBeDone(failure)) {
        page?.noteChange()
        await attempt.lose(!page || page.isTop(), failure)
      } else {
        tellIfLost(failure)
        attempt.refuse(failure)
        await matter.record?.refresh(true)
      }
      return undefined
    }
  }
}
