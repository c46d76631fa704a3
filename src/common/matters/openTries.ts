import { storage } from '@/platform/storage'
import { getUserId } from '../login'
import type { Matter } from './matter'

/** `unseen`: it has worked, but whoever tried it had gone on. The others are told in `attempt.ts`. */
export type State = 'sent' | 'done' | 'unseen' | 'unclear' | 'asked' | 'paid'

/** One try of a matter, as the phone keeps it: people restart what hangs. */
export interface Try {
  id: string
  person: string
  matter: string
  /** Of a purchase, the ids of what is still in doubt. */
  goods?: string[]
  guess: string
  isRepeatable?: boolean
  isCostly: boolean
  state: State
  /** Since when. */
  time: number
  /** The same for tries that were begun while the one before was open: two of them that are paid are one too many. */
  round: string
  /** Nobody is asked about it any more; of its money something may still be heard. */
  isClosed?: boolean
}

const SECOND = 1000
const DAY = 24 * 3600 * SECOND
/** No answer takes longer. */
const LONGEST_ANSWER = 60 * SECOND

const KEY = 'openMatters'

/** Those begun since the start: of the others nobody will hear any more. */
const begun = new Set<string>()
/** Their request has not left yet. */
const preparing = new Set<string>()

/** Earlier versions told only by its name what a purchase was for: "purchase of goods 5", 'purchase of cart ["5_11"]'. */
const goodsNamed = (matter: string) => {
  const [, goods, rows] = /^purchase of (?:goods (.+)|cart (.+))$/.exec(matter) ?? []
  if (goods) return [goods]
  return rows?.match(/[^",[\]]+/g)?.map((row) => row.split('_')[0])
}

/** Earlier versions kept one entry a matter, without `id` and `round`. */
const readAll = () =>
  (storage.get<Try[]>(KEY) ?? [])
    .filter(({ time, isRepeatable }) => Date.now() - time < (isRepeatable ? 1 : 7) * DAY)
    .map((one) => ({
      ...one,
      id: one.id ?? String(one.time),
      round: one.round ?? String(one.time),
      goods: one.goods ?? goodsNamed(one.matter),
    }))

/** A payment stays open whatever else is done about the same: an order that may be paid can be cancelled. */
export const keyOf = ({ person, matter, isCostly }: Pick<Try, 'person' | 'matter' | 'isCostly'>) =>
  [person, matter, isCostly].join()

type Named = Pick<Try, 'matter' | 'goods'>

/** The same matter, or purchases that have goods in common. */
export const isAlike = (one: Named, other: Named) =>
  one.matter === other.matter || Boolean(one.goods?.some((id) => other.goods?.includes(id)))

export type Subject = Named & Pick<Try, 'person' | 'isCostly'>

/** In the order in which they were begun. */
export const openTries = (subject: Subject) =>
  readAll().filter(
    (one) =>
      !one.isClosed &&
      one.person === subject.person &&
      one.isCostly === subject.isCostly &&
      isAlike(one, subject),
  )

export const triesOfRound = (round: string) => readAll().filter((one) => one.round === round)

export const isDoubtful = ({ state }: Try) => state !== 'done' && state !== 'paid'

/** For money: it has gone. */
export const isPaid = ({ isCostly, state }: Try) => isCostly && ['paid', 'done', 'unseen'].includes(state)

export const isUnderWay = ({ id, state, time }: Try) =>
  state === 'sent' && (preparing.has(id) || (begun.has(id) && Date.now() - time < LONGEST_ANSWER))

/**
 * The open try that speaks for its matter:
 *
 * | Of its tries | the next tap hears of |
 * |---|---|
 * | one is under way | that |
 * | one is paid | that, whatever the others have brought |
 * | none of these | the last one |
 */
export const standing = (tries: Try[]): Try | undefined =>
  tries.filter(isUnderWay).at(-1) ?? tries.filter(({ state }) => state === 'paid').at(-1) ?? tries.at(-1)

/** The one that speaks for `matter`, for the person who holds the phone. */
export const standingTry = ({ name: matter, goods, isCostly = false }: Matter, ofMoney = isCostly) =>
  standing(openTries({ person: String(getUserId()), matter, goods, isCostly: ofMoney }))

/** The last try has had no answer yet, or never will. */
export const isInDoubt = (matter: Matter) => {
  const entry = standingTry(matter)
  return Boolean(entry && isDoubtful(entry))
}

/** `isRepeated`: the person knows that the one before may have worked. */
export const beginTry = (given: Subject & Pick<Try, 'guess' | 'isRepeatable'>, isRepeated: boolean) => {
  const all = readAll()
  const isAwaited = ({ round }: Try) =>
    all.some((one) => one.round === round && isDoubtful(one) && begun.has(one.id))
  const kept = all.filter((one) => !one.isClosed || isAwaited(one))
  const before = isRepeated ? standing(openTries(given)) : undefined
  // Whoever has been told that it is paid wants to pay once more.
  const isSame = before && isDoubtful(before)
  const id = `${Date.now()} ${Math.random()}`
  begun.add(id)
  const one: Try = { ...given, id, state: 'sent', time: Date.now(), round: isSame ? before.round : id }
  storage.set(KEY, [...kept, one])
  return one
}

export const changeTry = (id: string, state: State) =>
  storage.set(
    KEY,
    readAll().map((one) => (one.id === id ? { ...one, state, time: Date.now() } : one)),
  )

/** What goes ahead of its request may take minutes, such as a film that uploads: it is under way until then. */
export const prepareTry = async <Value>(id: string, work: () => Promise<Value>) => {
  preparing.add(id)
  const value = await work().finally(() => preparing.delete(id))
  changeTry(id, 'sent')
  return value
}

export const removeTry = (id: string) =>
  storage.set(
    KEY,
    readAll().filter((one) => one.id !== id),
  )

/** `by` what has become clear: goods that it doesn't hold stay in doubt. */
export const closeTries = (tries: Try[], by?: Named) => {
  if (!tries.length) return
  const ids = tries.map(({ id }) => id)
  const close = (one: Try): Try => {
    const isWhole = !by || by.matter === one.matter
    const left = isWhole ? [] : (one.goods ?? []).filter((id) => !by.goods?.includes(id))
    return left.length ? { ...one, goods: left } : { ...one, isClosed: true }
  }
  storage.set(
    KEY,
    readAll().map((one) => (ids.includes(one.id) ? close(one) : one)),
  )
}

/** With all others about the same. */
export const closeAlike = (entry: Try) => closeTries(openTries(entry), entry)
