import { CHANGED, type Basis } from './basis'
import type { LoadedRecord } from './loadedRecord'
import { outcomeOf } from './lostConnection'
import type { Matter } from './matters'
import { EMPTIED } from './requests'
import type { Outcome } from './submission'
import { removeEmpty } from './util'
import { isRecord, plainText } from './values'

const isAlike = (one: unknown, other: unknown): boolean => {
  if (Array.isArray(one) && Array.isArray(other))
    return one.length === other.length && one.every((row, place) => isAlike(row, other[place]))
  if (isRecord(one) && isRecord(other))
    return Object.keys({ ...one, ...other }).every((name) => isAlike(one[name], other[name]))
  return plainText(one) === plainText(other)
}

/** Rows go by their `id`, anything else in a list by itself; all by their places where that doesn't tell them apart. */
const membersOf = (values: unknown[], id: string) => {
  const all = values.map((value) => Object.entries(value ?? {}) as [string, unknown][])
  const names = all.map((some) => some.map(([, row]) => (isRecord(row) ? row[id] : row)))
  const isClear = (some: unknown[]) =>
    !some.includes(undefined) && new Set(some.map(plainText)).size === some.length
  const isNamed = Array.isArray(values[1]) && names.every(isClear)
  const nameOf = (at: number, place: string) => (isNamed ? plainText(names[at][Number(place)]) : place)
  return all.map((some, at) => new Map(some.map(([place, row]) => [nameOf(at, place), row])))
}

const isText = (value: unknown) => typeof value === 'string' && Number.isNaN(Number(value))

/**
 * What stands there `now`, and over it what was typed: what differs from `read`, with which the form began. `tell`
 * hears that a figure or row that somebody has typed over has changed itself: then what stands now counts.
 */
export const merged = <Part>(read: unknown, now: Part, typed: Part, tell?: () => void, id = 'id'): Part => {
  if (isAlike(now, read) || isAlike(now, typed)) return typed
  const isList = Array.isArray(now) && Array.isArray(typed)
  if (isList || (isRecord(now) && isRecord(typed))) {
    const [before, theirs, mine] = membersOf([read, now, typed], id)
    const both = [...new Set([...theirs.keys(), ...mine.keys()])].map((name) => {
      const stood = before.get(name)
      return [name, merged(stood, theirs.get(name) ?? (isList ? undefined : stood), mine.get(name), tell, id)]
    })
    return (isList ? both.flatMap(([, row]) => row ?? []) : Object.fromEntries(both)) as Part
  }
  if (isAlike(typed, read)) return now
  if (!tell || [now, typed].some(isText)) return typed
  tell()
  return now
}

/** What a reading says, an empty text included: the rest stands as it was read before. */
const saidIn = <Stored extends object>(record: Stored) =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => (value ?? null) !== null)) as Stored

/** Without a text these keep what they had: the back end could take an empty one for no store, or for no password. */
const NEVER_EMPTIED = /(^|_)ids?$|password/

interface Editing<Stored, Form> {
  record: Pick<LoadedRecord<Stored>, keyof LoadedRecord<Stored>>
  /** A new one needs it only for what its form shows. */
  load?: () => Promise<Stored>
  /** The form that a reading fills. */
  read: (stored: Stored) => Form
  /** The open form, and how it is filled. */
  typed: () => Form
  show: (form: Form) => unknown
  /** What is sent of a form, by the names of the record. */
  write: (form: Form) => Record<string, unknown>
  merge?: (read: Form, now: Form, typed: Form, onClash?: () => void) => Form
  /** For a new one alone: what may have come of it without an answer, and where it would stand. */
  added?: () => Matter
  /** What is wrong with a form: each of two edits may be right, and both together not. */
  faultOf?: (form: Form) => string
}

/**
 * The form of a record: a new one, or one that others change, too. Nobody but the person writes into it: what is sent is
 * made right before the request, of the record as it stands then and what was typed.
 *
 *     this.edits.open({ record: this.area, load, read, typed, show, write })
 *     this.saving.send(() => this.edits.save(saveArea), this.edits.outcome('area 1', '区域可能已经更改'))
 */
export class Edits<Stored extends object, Form extends object> {
  private editing!: Editing<Stored, Form>
  private stored?: Stored
  private begun!: Form
  /** As it was sent without an answer: some of it may stand in the record. */
  private sent?: Form

  open(editing: Editing<Stored, Form>) {
    const { record, load } = (this.editing = editing)
    if (!load) return undefined
    return record.open(async () => {
      const stored = await load()
      if (!this.stored) this.begin(stored)
      return stored
    })
  }

  private begin(stored: Stored, shown = this.editing.read(stored)) {
    Object.assign(this, { stored, begun: this.editing.read(stored), sent: undefined })
    this.editing.show(shown)
  }

  private merge(onClash?: () => void) {
    const { record, read, typed, merge = merged<Form> } = this.editing
    const stored = { ...this.stored!, ...saidIn(record.value!) }
    const now = read(stored)
    if (this.sent) {
      // What he has saved himself is no news: the form has begun with that.
      const withoutHis = merge(this.sent, now, this.begun, () => {})
      this.begun = merge(withoutHis, this.begun, now)
    }
    return { stored, now, form: merge(this.begun, now, typed(), onClash) }
  }

  /**
   * Sends a new one whole, and others without what the record lacks and nobody has typed: that stays as it is. A text that
   * was filled and is empty now is cleared in the record.
   */
  async save<Answer>(send: (sent: object) => Promise<Answer>) {
    const { record, typed, write, added } = this.editing
    if (added) return send(write(typed()))
    const all = Object.entries(write(this.merge().form))
    const [mine, ...former] = [typed(), this.begun, this.sent ?? this.begun].map(write)
    const known = removeEmpty(record.value)
    const isTyped = (name: string) => former.some((one) => !isAlike(mine[name], one[name]))
    const sent = JSON.parse(JSON.stringify(typed())) as Form
    const changes = Object.fromEntries(
      all.flatMap(([name, value]) => {
        if (value === '' && isTyped(name) && !NEVER_EMPTIED.test(name)) return [[name, EMPTIED]]
        return name in known || isTyped(name) ? [[name, value]] : []
      }),
    )
    const answer = await send(changes).catch((failure: unknown) => {
      if (outcomeOf(failure) === 'unknown') this.sent = sent
      throw failure
    })
    // From now on only what is typed over it is new.
    Object.assign(this, { begun: sent, sent: undefined })
    return answer
  }

  /** `facts`: what else would change his mind. */
  outcome(
    name: string,
    guess: string,
    facts: Basis['facts'] = () => '',
  ): Pick<Outcome<unknown>, 'matter' | 'basis'> {
    const { record, faultOf = () => '', added } = this.editing
    if (added) return { matter: added() }
    /** What has been read since belongs to the form from then on. */
    const confirmSave = () => {
      const { stored, now, form } = this.merge()
      // What has not come by now is a colleague's.
      this.sent = undefined
      if (isAlike(form, now)) this.begin(stored)
      return isAlike(form, now)
    }
    /** Where both edits don't go together, the form shows what has come of them. */
    const raiseObjection = () => {
      let news = ''
      const { stored, now, form } = this.merge(() => (news = CHANGED))
      if (faultOf(form) !== faultOf(now)) news ||= faultOf(form)
      if (news) this.begin(stored, form)
      return news
    }
    return { matter: { name, guess, record, confirmSave }, basis: { record, facts, raiseObjection } }
  }

  /** After a save where the page stays open, unless its reading has holes. */
  renew() {
    const { value, failed } = this.editing.record
    const { stored, form } = this.merge()
    if (!failed && isAlike(stored, value)) this.begin(stored, form)
  }
}
