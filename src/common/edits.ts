import { Newest } from './newest'
import { isRecord } from './values'

/** The back end writes 18 as "18.00", too, and nothing as "". */
const plain = (value: unknown) =>
  String(value ?? '').replace(
    /^(-?\d+)(?:\.0*|(\.\d*[1-9])0*)$/,
    (_, whole: string, rest = '') => whole + rest,
  )

const isAlike = (one: unknown, other: unknown): boolean => {
  if (Array.isArray(one) && Array.isArray(other))
    return one.length === other.length && one.every((row, place) => isAlike(row, other[place]))
  if (isRecord(one) && isRecord(other))
    return Object.keys({ ...one, ...other }).every((name) => isAlike(one[name], other[name]))
  return plain(one) === plain(other)
}

/** Rows go by their `id`, anything else in a list by itself; all by their places where that doesn't tell them apart. */
const membersOf = (value: unknown, id: string): Map<unknown, unknown> | undefined => {
  if (isRecord(value)) return new Map(Object.entries(value))
  if (!Array.isArray(value)) return undefined
  const rows: unknown[] = value
  const names = rows.map((row) => plain(isRecord(row) ? row[id] : row))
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

/**
 * For the `load` of a record that a form changes: `take` hears how it is now and how it was read before, also once the
 * page has been left and its photos are still on their way.
 */
export const followed = <Value>(
  load: () => Promise<Value>,
  take: (now: Value, before?: Value) => unknown,
) => {
  const readings = new Newest()
  let before: Value | undefined
  return async () => {
    const isNewest = readings.next()
    const now = await load()
    if (isNewest()) {
      take(now, before)
      before = now
    }
    return now
  }
}
