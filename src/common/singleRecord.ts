import { reasonOf } from './lostConnection'
import type { Matter, Shown } from './matters'

/** One record that is read by itself. `follow` is called with each new reading, to show it in a list for example. */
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
    // An older answer may come after a newer one.
    if (!now || askedAt < this.askedAt) return
    Object.assign(this, { value: now, askedAt })
    await this.follow?.(now, before)
  }
}

interface Application<Value> extends Pick<Matter, 'name' | 'guess'> {
  /** When the page read the record. */
  askedAt: number
  read: () => Promise<Value | null | undefined>
  /** Shows what was read, if the form has arrived; otherwise what was typed must stay on the page. */
  show?: (now: Value) => unknown
}

/**
 * For a form that can be filed only once and can be read from then on: an application, a review. After a lost answer
 * its record is read before anything is filed again.
 */
export const application = <Value>({ name, guess, askedAt, read, show }: Application<Value>): Matter => ({
  name,
  guess,
  record: new SingleRecord(read, null, askedAt, show),
})
