import type { OpenPage } from '@/platform/pages'
import { CHANGED, type Basis } from './basis'
import type { Shown } from './matters'
import { showError } from './messages'
import { Newest } from './newest'
import { isMissing, isRecord, plainText } from './values'

const isAlike = (one: unknown, other: unknown): boolean => {
  if (Array.isArray(one) && Array.isArray(other))
    return one.length === other.length && one.every((row, place) => isAlike(row, other[place]))
  if (isRecord(one) && isRecord(other))
    return Object.keys({ ...one, ...other }).every((name) => isAlike(one[name], other[name]))
  return plainText(one) === plainText(other)
}

/** Rows go by their `id`, anything else in a list by itself; all by their places where that doesn't tell them apart. */
const membersOf = (value: unknown, id: string): Map<unknown, unknown> | undefined => {
  if (isRecord(value)) return new Map(Object.entries(value))
  if (!Array.isArray(value)) return undefined
  const rows: unknown[] = value
  const names = rows.map((row) => plainText(isRecord(row) ? row[id] : row))
  const isClear = new Set(names).size === rows.length
  return new Map(rows.map((row, place) => [isClear ? names[place] : place, row]))
}

interface MergeRules {
  /** The member by which the rows of its lists are known. */
  id?: string
  /** Hears that somebody has typed over what has changed itself: then what stands now counts. */
  onClash?: () => void
}

/**
 * A record to save that others have changed while its form was open: what nobody has typed stands as it is `now`, what
 * was typed as typed. `read` is the record that the form began with.
 */
export const merged = <Value>(read: unknown, now: Value, typed: Value, rules: MergeRules = {}): Value => {
  const { id = 'id', onClash } = rules
  if (isAlike(now, read) || isAlike(now, typed)) return typed
  if (isAlike(typed, read)) return now
  const [before, theirs, mine] = [read, now, typed].map((one) => membersOf(one, id))
  if (!theirs || !mine) {
    onClash?.()
    return onClash ? now : typed
  }
  const both = [...new Set([...theirs.keys(), ...mine.keys()])].map((name) => [
    name,
    merged(before?.get(name), theirs.get(name), mine.get(name), rules),
  ])
  const isList = Array.isArray(now)
  return (isList ? both.flatMap(([, row]) => row ?? []) : Object.fromEntries(both)) as Value
}

/** Figures, switches, addresses and what is written as JSON are never empty; a text of somebody can be. */
const canBeEmptied = (before: unknown) => !/^(-?[\d.]+$|https?:|[[{])/.test(plainText(before))

/**
 * A hole has not been read: what stood there `before` still counts. `ids` names the member by which the rows of a list
 * are known.
 */
const filled = (before: unknown, now: unknown, ids: Record<string, string>, id = ''): unknown => {
  if ((now ?? null) === null || (Array.isArray(now) && !now.length)) return before ?? now
  if (now === '' && !canBeEmptied(before)) return before
  const isList = Array.isArray(now)
  if (isList && !id) return now
  const isNameless = (row: unknown) => isRecord(row) && isMissing(row[id])
  if (isList && Array.isArray(before) && now.some(isNameless) && !before.some(isNameless)) return before
  const [old, read] = [before, now].map((one) => membersOf(one, id))
  if (!old || !read) return now
  if (isList) return [...read].map(([name, row]) => filled(old.get(name), row, ids))
  const names = Object.keys({ ...(before as object), ...(now as object) })
  return Object.fromEntries(
    names.map((name) => [name, filled(old.get(name), read.get(name), ids, ids[name])]),
  )
}

/**
 * What a form sends, without what has neither been read nor typed: that stays as it is. `untouched` is what the form
 * would send of the record alone.
 */
export const withoutUnread = <Sent extends object>(sent: Sent, untouched: Sent, record: object) => {
  const [stored, begun] = [new Map(Object.entries(record)), new Map(Object.entries(untouched))]
  const isKnown = ([name, value]: [string, unknown]) =>
    !isMissing(stored.get(name)) || !isAlike(value, begun.get(name))
  return Object.fromEntries(Object.entries(sent).filter(isKnown)) as Partial<Sent>
}

interface Editing<Value> {
  page: OpenPage
  load: () => Promise<Value>
  /**
   * Brings the form up to date, also once the page has been left and its photos are still on their way. `before`: how
   * the record was read the last time.
   */
  take: (now: Value, before: Value | undefined, onClash: () => void) => unknown
  /** What is wrong with the form: each may have changed it rightly, and both together not. */
  faultOf: (now: Value) => string | undefined
  /** By which member the rows of its lists are known: { sku: 'spec_sku_id' }. */
  ids?: Record<string, string>
}

/**
 * Keeps a form up to date with its record, which others change while it is open. Whatever goes against what was typed is
 * told as soon as it is read, and isn't saved with the same tap.
 *
 *     this.area.open(this.edits.follow({ page: this.$page, load, take, faultOf }))
 *     this.saving.send(save, { basis: this.edits.basisOn(this.area) })
 */
export class Edits {
  private clashes = 0
  /** What was told last. */
  private news = ''

  /** Gives the `load` of the record. */
  follow<Value>({ page, load, take, faultOf, ids = {} }: Editing<Value>) {
    const readings = new Newest()
    let before: Value | undefined
    return async () => {
      const isNewest = readings.next()
      const read = await load()
      if (!isNewest()) return read
      const now = filled(before, read, ids) as Value
      const wasValid = before !== undefined && !faultOf(now)
      let news: string | undefined
      take(now, before, () => (news = CHANGED))
      before = now
      news ??= wasValid ? faultOf(now) : undefined
      if (news) {
        this.clashes += 1
        this.news = news
        if (page.isTop()) showError(news)
      }
      return now
    }
  }

  /** `facts`: what else would change his mind. */
  basisOn(record: Shown, facts: Basis['facts'] = () => ''): Basis {
    const { clashes } = this
    const news = () => (this.clashes > clashes ? this.news : '')
    return {
      facts,
      record: {
        refresh: (isQuiet) => record.refresh(isQuiet),
        // He has been told: for him it is as if the back end had refused.
        get askedAt() {
          return news() ? 0 : record.askedAt
        },
        get refusal() {
          return news() || record.refusal
        },
      },
    }
  }
}
