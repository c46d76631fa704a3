import { Newest } from '@/common/newest'
import { pause } from '@/common/timing'

const REST = 1000

/**
 * Lets one question out at a time: the next may leave a second after an answer, and at once after a failure. Of those
 * that wait only the latest leaves.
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

  /** Whatever still waits stays. */
  drop() {
    this.waiting.drop()
  }
}
