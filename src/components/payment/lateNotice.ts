import { awaitsNotice, type Matter } from '@/common/matters'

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
  constructor(private readonly owed: () => Matter[]) {}

  follow() {
    this.stop()
    const late = this.owed().filter(awaitsNotice)
    if (!late.length) return
    const read = async () => {
      await Promise.all(late.map(({ record }) => record?.refresh(true)))
      this.follow()
    }
    const waits = late.map((one) => nextReading(Date.now() - (awaitsNotice(one) ?? 0)))
    this.timer = window.setTimeout(read, Math.min(...waits))
  }

  stop() {
    clearTimeout(this.timer)
  }
}
