import { reactive } from 'vue'
import { needed } from './askLogin'
import { reasonOf, tellIfLost } from './lostConnection'
import type { Shown } from './matters'
import { Newest, Readings } from './newest'

type Load<Value> = () => Promise<Value | null | undefined>

/** What `RecordState` needs. */
export interface RecordProgress {
  value: unknown
  loading: boolean
  failed: boolean
  refusal?: string
  refresh(isQuiet?: boolean): Promise<void>
}

/**
 * One record that a page shows. It stays there while it is asked for again.
 *
 *     data: () => ({ card: loadedRecord<Card>() }),
 *     page: { load({ id }) { this.card.open(() => fetchCard(id)) } }
 *
 *     <article v-if="card.value">…</article>
 *     <RecordState :record="card" />
 */
export class LoadedRecord<Value> implements RecordProgress, Shown {
  value: Value | null = null
  loading = false
  failed = false
  refusal = ''
  askedAt = 0
  private newest = new Newest()
  private load: Load<Value> = () => Promise.resolve(null)
  private readings = new Readings()

  /**
   * `silent`: nobody is told when a newer record doesn't come. `isPart`: the page can do without it, and no visitor has to log
   * in for it.
   */
  constructor(
    private silent = false,
    private isPart = silent,
  ) {}

  open(load: Load<Value>) {
    this.value = null
    this.use(load)
    return this.refresh()
  }

  /** Says where the record comes from, without asking for it yet. */
  use(load: Load<Value>) {
    this.load = load
  }

  refresh(isQuiet = this.silent) {
    return this.readings.end(this.read(isQuiet))
  }

  private async read(isQuiet: boolean) {
    const isNewest = this.newest.next()
    const askedAt = Date.now()
    this.loading = true
    this.failed = false
    this.refusal = ''
    const value = await (this.isPart ? this.load() : needed(this.load)).catch((failure) => {
      if (isNewest()) this.refusal = reasonOf(failure)
      // The old record still stands there and might be taken for the new one.
      if (isNewest() && this.value && !isQuiet) tellIfLost(failure)
      return null
    })
    if (!isNewest()) return
    this.loading = false
    this.failed = !value
    if (value) Object.assign(this, { value, askedAt })
  }
}

export const loadedRecord = <Value>({
  silent = false,
  isPart = silent,
}: { silent?: boolean; isPart?: boolean } = {}) =>
  reactive(new LoadedRecord<Value>(silent, isPart)) as LoadedRecord<Value>
