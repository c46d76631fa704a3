import { reasonOf } from './lostConnection'
import type { Matter, Shown } from './matters'

/** One record, read by itself; where it stands in a list, `follow` hears how it is now. */
export class SingleRecord<Value> implements Shown {
  refusal = ''

  constructor(
    private readonly load: () => Promise<Value | null | undefined>,
    public value: Value | null = null,
    public askedAt = 0,
    private readonly follow?: (now: Value, before: Value | null) => unknown,
  ) {}

  async refresh() {
    const askedAt = Date.now()
    const before = this.value
    this.refusal = ''
    const now = await this.load().catch((failure) => {
      this.refusal = reasonOf(failure)
      return null
    })
    if (!now) return
    Object.assign(this, { value: now, askedAt })
    await this.follow?.(now, before)
  }
}

interface Application<Value> extends Pick<Matter, 'name' | 'guess'> {
  /** When the page has read how it stands. */
  askedAt: number
  read: () => Promise<Value | null | undefined>
  /** Takes over what was read, if that shows that it has arrived: otherwise what was typed stays. */
  show?: (now: Value) => unknown
}

/**
 * The matter of a form that is filed once and stands in a record from then on: an application, a review. After a lost
 * answer that record is read, and nothing is filed again before.
 */
export const application = <Value>({ name, guess, askedAt, read, show }: Application<Value>): Matter => ({
  name,
  guess,
  record: new SingleRecord(read, null, askedAt, show),
})
