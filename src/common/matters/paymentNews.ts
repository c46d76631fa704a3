import { getUserId } from '../login'
import { showError } from '../messages'
import type { Matter } from './matter'
import {
  bringAlong,
  closeAlike,
  closeLater,
  closeTries,
  isAlike,
  openTries,
  openTry,
  settleAlong,
} from './openTries'

export const PAID_BEFORE = '上一次支付已经成功'

type Paid = Pick<Matter, 'name' | 'goods'>
type CloseIfPaid = (isPaid: (matter: Paid) => boolean) => boolean

/** Payment sheets, and questions whether somebody wants to pay again. */
const openOffers = new Set<CloseIfPaid>()

/**
 * For whatever asks people to pay. `close` runs when an earlier payment turns out to have worked: if the offer is for
 * the same, it closes it and gives true. Gives the function to call once the offer is gone.
 */
export const closeOncePaid = (close: CloseIfPaid) => {
  openOffers.add(close)
  return () => void openOffers.delete(close)
}

/** Gives whether somebody was just being asked to pay for it; he has been told why he no longer is. */
export const closeOffers = ({ name: matter, goods }: Paid) => {
  const isPaid = (one: Paid) => isAlike({ matter: one.name, goods: one.goods }, { matter, goods })
  const isTold = [...openOffers].filter((close) => close(isPaid)).length > 0
  if (isTold) showError(PAID_BEFORE)
  return isTold
}

/**
 * For every function of an `api.ts` that reads a record which people pay for. Once it shows that nothing is owed any
 * more, the payments that were waiting for that are over.
 *
 *     const tell = beforeReading()
 *     const order = await …
 *     tell(orderName(id), isSettled(order))
 *
 * `isPaid`: false where nothing is owed because the order was cancelled. `isUndone`: nothing has come of it, or it was given
 * back.
 */
export const beforeReading = () => {
  const askedAt = Date.now()
  const person = String(getUserId())
  return (matter: string, isOver?: boolean, isPaid = isOver, isUndone = isOver && !isPaid) => {
    if (isPaid) bringAlong({ person, matter })
    if (isOver) settleAlong({ person, matter }, Boolean(isUndone))
    const payments = isOver ? openTries({ person, matter, isCostly: true }) : []
    // The record may be older than the last payment, and speak of one before.
    if (!payments.length || payments.some(({ time }) => time > askedAt)) return
    closeTries(payments)
    if (isPaid && person === String(getUserId())) closeOffers({ name: matter })
  }
}

/** Since when the payment provider has had the money, while the back end still asks for it. */
export const awaitsNotice = (matter: Matter) => {
  const payment = openTry(matter, true)
  return payment?.state === 'paid' ? payment.time : undefined
}

/**
 * For whoever knows of his payment: he needn't be told of it later. `wait`: in so many milliseconds, as he may still pay once
 * more because nothing has come of it yet.
 */
export const endNews = (matter: Matter, wait = 0) => {
  const payment = openTry(matter, true)
  if (payment?.state !== 'paid') return
  if (wait) closeLater(payment, wait)
  else closeAlike(payment)
}
