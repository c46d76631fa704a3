import { reasonOf } from './lostConnection'
import type { Shown } from './matters'

/** One record, read by itself; where it stands in a list, `follow` hears how it is now. */
export class SingleRecord<Value> implements Shown {
  refusal = ''

  constructor(
    private readonly load: () => Promise<Value>,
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
