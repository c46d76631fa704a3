import { Newest } from '@/common/newest'
import { pause } from '@/common/timing'

const REST = 1000

/**
 * Sends one request at a time: the next one leaves a second after an answer, and at once after a failure. Of those that
 * wait only the newest leaves.
 */
export class Turns {
  private free: Promise<unknown> = Promise.resolve()
  private waiting = new Newest()

  /** With `isLate` the answer too waits for that second. */
  async ask<Answer>(question: () => Promise<Answer>, isLate = false) {
    const isNewest = this.waiting.next()
    await this.free
    if (!isNewest()) throw new Error('Another question took its place')
    const answer = question()
    const free = answer.then(
      () => pause(REST),
      () => undefined,
    )
    this.free = free
    if (isLate) await free
    return answer
  }

  /** Requests that still wait will not be sent. */
  drop() {
    this.waiting.drop()
  }
}
