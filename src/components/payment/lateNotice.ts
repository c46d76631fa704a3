import { awaitsNotice } from '@/common/matters'
import type { Purchase } from './purchase'

const EARLY = [2, 5, 10]
const LATE = 15

/** Milliseconds until a record is read again that doesn't know yet that it has been paid `age` milliseconds ago. */
const nextReading = (age: number) => {
  const seconds = age / 1000
  const next = EARLY.find((one) => one > seconds) ?? 10 + LATE * (Math.floor((seconds - 10) / LATE) + 1)
  return next * 1000 - age
}

/** The back end may hear of a payment long after the buyer: until then its record is read again and again. */
export class LateNotice {
  private timer = 0

  /** `owed` is what the page on top asks money for. */
  constructor(private readonly owed: () => Purchase[]) {}

  follow() {
    this.stop()
    const late = this.owed().find((one) => awaitsNotice(one))
    const paidAt = late && awaitsNotice(late)
    if (!paidAt) return
    const read = async () => {
      await late.record?.refresh(true)
      this.follow()
    }
    this.timer = window.setTimeout(read, nextReading(Date.now() - paidAt))
  }

  stop() {
    clearTimeout(this.timer)
  }
}
