import { sameLogin } from '@/common/askLogin'
import { awaitsNotice, CONFIRMING, endNews, type Matter } from '@/common/matters'
import type { Numeric } from '@/common/records'
import { pause } from '@/common/timing'
import { coverPage, topPage, type OpenPage } from '@/platform/pages'
import { checkPayment, collectPayment, PATIENCE } from './api'

/** How long it takes until the back end is asked again. */
const PAUSES = [3000, 7000, 20_000, 30_000]
const LAST_NEWS = 60_000

/** A record shows whether it has been paid. Of a top-up, or a card of which people have several, none does. */
const leavesTrace = ({ isOver, makes }: Matter) => Boolean(isOver || makes)

/** Where no record shows the payment, whoever buys the same again is asked until the back end knows of the first. */
export const needsNews = (purchase: Matter) =>
  Boolean(purchase.isRepeatable) && !purchase.arrival && !leavesTrace(purchase)

/** Of what creates an order, that order tells what has become of the payment. */
const paidFor = (order_id?: Numeric, purchase?: Matter) =>
  (order_id && purchase?.makes?.(order_id)) || purchase

/** The payment provider says nothing, but the back end may get the money from him: true if the record shows it then. */
export const findPaid = async (order_id?: Numeric, purchase?: Matter) => {
  const { record, isOver, isUndone } = paidFor(order_id, purchase) ?? {}
  await collectPayment(order_id)
  await record?.refresh(true)
  return Boolean(isOver?.()) && !isUndone?.()
}

/**
 * The payment provider has the money, but the back end may hear of it later. `page` waits for that a few seconds. Then
 * the page on top is read again for a minute, until the back end knows; after that, or after a restart, the payment
 * sheet of a page that still asks for the money looks after it. Gives what the back end has said while `page` waited:
 * that it knows, and that nothing has come of what was paid.
 */
export const awaitConfirmation = async (order_id?: Numeric, purchase?: Matter, page?: OpenPage) => {
  const isStillHe = sameLogin()
  const matter = paidFor(order_id, purchase)
  let hasAnswered = false
  const isKnown = () =>
    matter && leavesTrace(matter) ? matter.isOver?.() || awaitsNotice(matter) === undefined : hasAnswered
  /** Whoever has gone on to another page (`page` is missing) still has to hear of it. */
  const news = page && purchase && needsNews(purchase) ? purchase : undefined
  const paidAt = news && awaitsNotice(news)
  // Some back ends can't tell, and the app may be closed by then.
  if (news) endNews(news, LAST_NEWS)
  const check = async () => {
    const answer = await checkPayment(order_id)
    hasAnswered ||= Boolean(answer)
    // He may have paid for the same once more since.
    if (answer && news && awaitsNotice(news) === paidAt && isStillHe()) endNews(news)
    // An order that has just been created is on no page yet that would read it.
    if (matter !== purchase) await matter?.record?.refresh(true)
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
  }

  const checked = check()
  const uncover = page && coverPage(CONFIRMING, page)
  const isInTime = page && (await Promise.race([checked.then(() => true), pause(PATIENCE).then(() => false)]))
  uncover?.()
  follow(checked, Boolean(isInTime))
  return {
    isConfirmed: Boolean(isInTime && (await checked)),
    isUndone: Boolean(isInTime && matter?.isUndone?.()),
  }
}
