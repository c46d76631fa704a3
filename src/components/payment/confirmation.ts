import { sameLogin } from '@/common/askLogin'
import { awaitsNotice, CONFIRMING, endNews, type Matter } from '@/common/matters'
import type { Numeric } from '@/common/records'
import { pause } from '@/common/timing'
import { coverPage, topPage, type OpenPage } from '@/platform/pages'
import { checkPayment } from './api'

/** Nobody is held up any longer, in milliseconds: the page that follows reads again then. */
const PATIENCE = 5000
/** Between the readings after that. */
const PAUSES = [3000, 7000, 20_000, 30_000]

/** A record shows whether it has been paid. Of a top-up, or a card of which people have several, none does. */
const leavesTrace = ({ isOver, makes }: Matter) => Boolean(isOver || makes)

/** Bought again before the back end has said that it knows, it is asked about: no record would tell. */
export const needsNews = (purchase: Matter) => Boolean(purchase.isRepeatable) && !leavesTrace(purchase)

/**
 * The provider has the money, and the back end may hear of it later. The `page` waits for that, but not for long; until
 * the back end knows, the page on top is read again for a minute. What a page still asks money for afterwards, or after a
 * restart, its payment sheet follows. True when the back end has answered while the page waited.
 */
export const awaitConfirmation = async (order_id?: Numeric, purchase?: Matter, page?: OpenPage) => {
  const isStillHe = sameLogin()
  const paidFor = (order_id && purchase?.makes?.(order_id)) || purchase
  let hasAnswered = false
  const isKnown = () =>
    paidFor && leavesTrace(paidFor) ? paidFor.isOver?.() || awaitsNotice(paidFor) === undefined : hasAnswered
  const paidAt = purchase && awaitsNotice(purchase)
  /** Whoever had gone on before the provider's word still has to hear of it. */
  const endNewsOfThis = () => {
    const isLast = purchase && awaitsNotice(purchase) === paidAt
    if (page && isLast && needsNews(purchase) && isStillHe()) endNews(purchase)
  }
  const check = async () => {
    const answer = await checkPayment(order_id)
    hasAnswered ||= Boolean(answer)
    if (answer) endNewsOfThis()
    // A new order is on no page yet that would read it.
    if (paidFor !== purchase) await paidFor?.record?.refresh(true)
    return answer
  }
  const follow = async (first: Promise<unknown>, isInTime: boolean) => {
    await first
    if (!isInTime && isStillHe()) topPage()?.appear()
    for (const wait of PAUSES) {
      await pause(wait)
      if (!isStillHe() || isKnown()) return
      await check()
      if (isStillHe()) topPage()?.appear()
    }
    endNewsOfThis()
  }

  const checked = check()
  const uncover = page && coverPage(CONFIRMING, page)
  const isInTime = page && (await Promise.race([checked.then(() => true), pause(PATIENCE).then(() => false)]))
  uncover?.()
  follow(checked, Boolean(isInTime))
  return Boolean(isInTime && (await checked))
}
