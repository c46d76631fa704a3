import { coverPage } from '@/platform/pages'
import { shopDateFormat } from '../dates'
import { getUserId } from '../login'
import type { Numeric } from '../records'
import type { Matter, Shown } from './matter'
import { endWaiting, openTry, triesAwaited, type Awaited } from './openTries'

/**
 * For every function of an `api.ts` that reads where something will stand that people pay for first. Once it is there, its
 * payment is forgotten.
 *
 *     const tell = beforeArrivals('cards')
 *     const cards = await …
 *     tell((id) => cards.some(({ card_id }) => isSame(card_id, id)))
 */
export const beforeArrivals = (list: Awaited['list']) => {
  const person = String(getUserId())
  return (isThere: (id: Numeric) => boolean) =>
    endWaiting(triesAwaited(person).filter(({ awaits }) => awaits.list === list && isThere(awaits.id)))
}

const awaitedNow = (lists: Awaited['list'][]) =>
  triesAwaited(String(getUserId())).flatMap(({ awaits }) => (lists.includes(awaits.list) ? awaits : []))

/** What somebody has paid for that didn't stand there yet when the page read its `record`. */
export const awaitedIn = ({ askedAt }: Pick<Shown, 'askedAt'>, ...lists: Awaited['list'][]) =>
  askedAt ? awaitedNow(lists) : []

export const whenThere = ({ from }: Awaited) =>
  from ? `自 ${shopDateFormat(from, { format: 'YYYY-MM-DD' })} 起生效` : '稍后到账'

/** The purchases with which it was bought along, by their names: it may have come to nothing with them. */
export const purchasesAwaited = (list: Awaited['list']) =>
  triesAwaited(String(getUserId())).flatMap(({ awaits, comesWith }) =>
    awaits.list === list && comesWith ? comesWith : [],
  )

/** For a page that doesn't need the list itself. Never rejects. */
export const readIfAwaited = async (list: Awaited['list'], read: () => Promise<unknown>) => {
  if (awaitedNow([list]).length) await read().catch(() => undefined)
}

/** Before a tap: what was paid for last time may have come since. */
export const hearArrivals = async (matter: Matter) => {
  if (!matter.arrival?.read || !openTry(matter, true)?.awaits) return
  const uncover = coverPage('正在核对')
  await matter.arrival.read().finally(uncover)
}
