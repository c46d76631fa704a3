import { reactive } from 'vue'
import { reasonOf, tellIfLost } from './lostConnection'
import { Newest, Readings } from './newest'

type Load<Value> = () => Promise<Value | null | undefined>

/** What the drawing of a record needs to know of it. */
export interface RecordProgress {
  value: unknown
  loading: boolean
  failed: boolean
  refusal?: string
  refresh(isQuiet?: boolean): Promise<void>
}

/**
 * One record that a page shows. It stays while it is asked for again, and a late answer of an earlier question is
 * dropped.
 *
 *     data: () => ({ card: loadedRecord<Card>() }),
 *     page: { load({ id }) { this.card.open(() => fetchCard(id)) } }
 *
 *     <article v-if="card.value">…</article>
 *     <RecordState :record="card" />
 */
export class LoadedRecord<Value> {
  value: Value | null = null
  loading = false
  /** The last request brought no record. */
  failed = false
  /** Why, where the back end has said it: the order doesn't exist. */
  refusal = ''
  /** When `value` was asked for. */
  askedAt = 0
  private newest = new Newest()
  private load: Load<Value> = () => Promise.resolve(null)
  private readings = new Readings()

  /** `silent`: the page can do without the newest record and says nothing when it doesn't come. */
  constructor(private silent = false) {}

  /** Another record, from `load`. */
  open(load: Load<Value>) {
    this.value = null
    this.use(load)
    return this.refresh()
  }

  /** Says where the record comes from, without asking for it yet. */
  use(load: Load<Value>) {
    this.load = load
  }

  /** `isQuiet`: nobody has asked for it by a tap. Where it is asked for anew meanwhile, it ends with that. */
  refresh(isQuiet = this.silent) {
    return this.readings.end(this.read(isQuiet))
  }

  private async read(isQuiet: boolean) {
    const isNewest = this.newest.next()
    const askedAt = Date.now()
    this.loading = true
    this.failed = false
    this.refusal = ''
    const value = await this.load().catch((failure) => {
      if (isNewest()) this.refusal = reasonOf(failure)
      // The old record still stands there, as if it were what has just been asked for.
      if (isNewest() && this.value && !isQuiet) tellIfLost(failure)
      return null
    })
    if (!isNewest()) return
    this.loading = false
    this.failed = !value
    if (value) Object.assign(this, { value, askedAt })
  }
}

export const loadedRecord = <Value>({ silent = false } = {}) =>
  reactive(new LoadedRecord<Value>(silent)) as LoadedRecord<Value>
