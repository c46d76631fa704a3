import { storage } from '@/platform/storage'
import { sharedNow } from '../clock'
import { getUserId } from '../login'
import type { Numeric } from '../records'
import type { Matter } from './matter'

/** What is known of a try. */
export type State =
  | 'sent' // it is on its way
  | 'done' // it has worked
  | 'unseen' // it has worked, but the person had left the page by then
  | 'unclear' // no answer came
  | 'asked' // the payment provider has been asked for the money
  | 'paid' // the provider has the money; the back end may not have heard of it yet

/** What somebody has paid for, and doesn't have yet. */
export interface Awaited {
  /** Where it will stand. */
  list: 'cards' | 'activityCards' | 'memberships' | 'tiers'
  /** Its name there: whoever has another one of the same name already can't tell, and is asked nothing. */
  id: Numeric
  /** In milliseconds: when it begins to count, if it has dates. */
  from?: number
}

/** One try of a `Matter`. The phone stores it, as people restart an app that hangs. */
export interface Try {
  id: string
  person: string
  matter: string
  /** The ids of what is still in doubt of a purchase. */
  goods?: string[]
  guess: string
  isRepeatable?: boolean
  isCostly: boolean
  state: State
  /** When it came to this state. */
  time: number
  /** The order for which the payment provider was asked. */
  order?: Numeric
  awaits?: Awaited
  /** The purchase that it comes with: until that is paid nobody is asked about it, and it may come to nothing with it. */
  comesWith?: string
  /** Shared by tries that were begun while the one before was in doubt: if two of them are paid, one was too many. */
  round: string
  /** Nobody is asked about it any more. It is kept while its payment provider may still say that it has the money. */
  isClosed?: boolean
  /** In milliseconds: when it is closed by itself. */
  closes?: number
}

const SECOND = 1000
const DAY = 24 * 3600 * SECOND
/** After that the request has been given up. */
const LONGEST_ANSWER = 60 * SECOND

const KEY = 'openMatters'

/** The tries since the app was started. To older ones no answer can come any more. */
const begun = new Set<string>()
/** Those whose request has not left yet, as a film still uploads for example. */
const preparing = new Set<string>()

/** Earlier versions of the app kept the ids only in the name: "purchase of goods 5", 'purchase of cart ["5_11"]'. */
const goodsNamed = (matter: string) => {
  const [, goods, rows] = /^purchase of (?:goods (.+)|cart (.+))$/.exec(matter) ?? []
  if (goods) return [goods]
  return rows?.match(/[^",[\]]+/g)?.map((row) => row.split('_')[0])
}

/** Earlier versions of the app stored no `id` and `round`. */
const readAll = (): Try[] =>
  (storage.get<Try[]>(KEY) ?? [])
    .filter(({ time, isRepeatable, awaits }) => {
      const begins = Math.max(0, (awaits?.from ?? 0) - sharedNow())
      return begins || Date.now() - time < (isRepeatable ? 1 : 7) * DAY
    })
    .map((one) => ({
      ...one,
      id: one.id ?? String(one.time),
      round: one.round ?? String(one.time),
      goods: one.goods ?? goodsNamed(one.matter),
      isClosed: one.isClosed || (one.closes ?? Infinity) <= Date.now(),
    }))

/** Paying for an order and cancelling it are two things, of which both may be in doubt. */
export const keyOf = ({ person, matter, isCostly }: Pick<Try, 'person' | 'matter' | 'isCostly'>) =>
  [person, matter, isCostly].join()

type Named = Pick<Try, 'matter' | 'goods'>

/** The same matter, or purchases that have goods in common. */
export const isAlike = (one: Named, other: Named) =>
  one.matter === other.matter || Boolean(one.goods?.some((id) => other.goods?.includes(id)))

export type Subject = Named & Pick<Try, 'person' | 'isCostly'>

/** The oldest first. */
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

/** Money or points have gone. */
export const isPaid = ({ isCostly, state }: Try) => isCostly && ['paid', 'done', 'unseen'].includes(state)

export const isUnderWay = ({ id, state, time }: Try) =>
  state === 'sent' && (preparing.has(id) || (begun.has(id) && Date.now() - time < LONGEST_ANSWER))

/** What the next tap depends on: a try that is under way, else one that is paid, else the last. */
const foremost = (tries: Try[]): Try | undefined =>
  tries.filter(isUnderWay).at(-1) ?? tries.filter(({ state }) => state === 'paid').at(-1) ?? tries.at(-1)

/** For the person who is logged in. `isPayment`: only tries that take money or points, or only others. */
export const openTry = ({ name: matter, goods, isCostly = false }: Matter, isPayment = isCostly) =>
  foremost(openTries({ person: String(getUserId()), matter, goods, isCostly: isPayment }))

/** A payment provider has the money, or was asked for it. */
export const isAtProvider = (one?: Try) => one?.state === 'asked' || one?.state === 'paid'

/** It has been tried, and the person doesn't know what has come of it. */
export const isInDoubt = (matter: Matter) => {
  const last = openTry(matter)
  return Boolean(last && isDoubtful(last))
}

/** `isRepeated`: the person has been told that the one before may have worked. */
export const beginTry = (given: Subject & Pick<Try, 'guess'> & Partial<Try>, isRepeated: boolean) => {
  const all = readAll()
  const mayBePaid = ({ round }: Try) =>
    all.some((one) => one.round === round && isDoubtful(one) && begun.has(one.id))
  const kept = all.filter((one) => !one.isClosed || one.awaits || mayBePaid(one))
  const before = isRepeated ? foremost(openTries(given)) : undefined
  // If it is known to be paid, he wants another one: paying twice is no mistake then.
  const isSame = before && isDoubtful(before)
  const id = `${Date.now()} ${Math.random()}`
  begun.add(id)
  const one: Try = { ...given, id, state: 'sent', time: Date.now(), round: isSame ? before.round : id }
  storage.set(KEY, [...kept, one])
  return one
}

const rewrite = (tries: Pick<Try, 'id'>[], change: (one: Try) => Try) => {
  if (!tries.length) return
  const ids = tries.map(({ id }) => id)
  storage.set(
    KEY,
    readAll().map((one) => (ids.includes(one.id) ? change(one) : one)),
  )
}

export const changeTry = (id: string, state: State, more?: Pick<Try, 'order' | 'awaits'>) =>
  rewrite([{ id }], (one) => ({ ...one, ...more, state, time: Date.now() }))

/** Meanwhile the try is under way, however long `work` takes. */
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

/** `by`: the purchase that has worked. Goods that it didn't include stay in doubt. */
export const closeTries = (tries: Try[], by?: Named) =>
  rewrite(tries, (one) => {
    const isWhole = !by || by.matter === one.matter
    const left = isWhole ? [] : (one.goods ?? []).filter((id) => !by.goods?.includes(id))
    return left.length ? { ...one, goods: left } : { ...one, isClosed: true }
  })

/** In so many milliseconds, also if the app isn't open then. */
export const closeLater = (first: Try, wait: number) =>
  rewrite([first], (one) => ({ ...one, closes: Date.now() + wait }))

export const triesAwaited = (holder: string) =>
  readAll().filter(
    (one): one is Try & { awaits: Awaited } =>
      one.person === holder && Boolean(one.awaits) && one.state === 'paid',
  )

/** It is there. */
export const endWaiting = (tries: Try[]) =>
  rewrite(tries, (one) => ({ ...one, awaits: undefined, isClosed: true }))

/** Closes all tries for the same. */
export const closeAlike = (one: Try) => closeTries(openTries(one), one)

type Purchase = Pick<Try, 'person' | 'matter'>

const boughtWith = ({ person, matter }: Purchase) =>
  readAll().filter((one) => one.person === person && one.comesWith === matter)

/** This has been paid: what was bought along is a matter of its own from here on. */
export const bringAlong = (purchase: Purchase) => {
  const brought = boughtWith(purchase).filter(({ state }) => state !== 'paid')
  rewrite(brought, (one) => ({ ...one, state: 'paid', time: Date.now(), isClosed: false }))
  for (const one of brought)
    closeTries(
      openTries(one).filter(({ id }) => id !== one.id),
      one,
    )
}

/**
 * The record of this shows whether it has come to nothing. Whoever gives it back later keeps a card that is still to begin.
 */
export const settleAlong = (purchase: Purchase, isUndone: boolean) => {
  const brought = boughtWith(purchase)
  if (isUndone) endWaiting(brought)
  else
    rewrite(
      brought.filter(({ awaits }) => awaits?.from),
      (one) => ({ ...one, comesWith: undefined }),
    )
}
