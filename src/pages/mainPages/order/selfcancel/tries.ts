import { mayBeDone, outcomeOf } from '@/common/lostConnection'
import { Attempt, isInDoubt, type Matter, type Shown } from '@/common/matters'
import type { Numeric } from '@/common/records'
import { orderName } from '@/components/order/states'
import type { Desk, DeskQuery } from './api'
import { isParking } from './desk'

const GUESS = '可能已经核销成功'

/** One matter for the whole order, whichever of its codes are ticked. */
export const deskMatter = ({ order, order_id }: Desk, query: DeskQuery, record: Shown): Matter => ({
  name: isParking(order) ? `parking ${order?.order_no}` : orderName(order_id || query.order_id),
  guess: GUESS,
  record,
})

/** The phone stores this name: it doesn't need to know the whole code. */
const codeMatter = (code: Numeric): Matter => ({
  name: `code ending in ${String(code).slice(-4)}`,
  guess: GUESS,
})

/** Remembers the codes that go out, until there is an answer that the person sees. */
export const watchCodes = async <Value>(
  codes: Numeric[],
  request: () => Promise<Value>,
  isSeen: () => boolean,
) => {
  const doubts = codes.map((code) => isInDoubt(codeMatter(code)))
  const attempts = codes.map((code) => new Attempt(codeMatter(code)))
  try {
    const answer = await request()
    for (const attempt of attempts) attempt.succeed(isSeen())
    return answer
  } catch (failure) {
    const mustLogIn = outcomeOf(failure) === 'login'
    attempts.forEach((attempt, place) => {
      // Asked to log in, the person learns nothing about an earlier try whose answer was lost.
      if (mayBeDone(failure) || (mustLogIn && doubts[place])) attempt.doubt()
      else attempt.end()
    })
    throw failure
  }
}

/** If the back end refuses to show the codes, an earlier try from this phone may have used them. */
export const soughtMatter = ({ code, order_id }: DeskQuery): Matter =>
  code ? codeMatter(code) : { name: orderName(order_id), guess: GUESS }
