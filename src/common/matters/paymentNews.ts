import { getUserId } from '../login'
import { showError } from '../messages'
import type { Matter } from './matter'
import { closeAlike, closeTries, isAlike, openTries, standingTry } from './openTries'

export const PAID_BEFORE = '上一次支付已经成功'

type Paid = Pick<Matter, 'name' | 'goods'>
type CloseIfPaid = (isPaid: (matter: Paid) => boolean) => boolean

/** Whatever still asks somebody to pay, or whether he wants to. */
const openOffers = new Set<CloseIfPaid>()

/**
 * For what asks people to pay: `close` is called when an earlier payment turns out to have worked. It closes what is
 * about the same, and says whether it did. Gives the function that ends this.
 */
export const closeOncePaid = (close: CloseIfPaid) => {
  openOffers.add(close)
  return () => void openOffers.delete(close)
}

/** An earlier payment has worked: nobody is still asked to pay, and whoever was hears why. */
export const closeOffers = ({ name: matter, goods }: Paid) => {
  const isPaid = (one: Paid) => isAlike({ matter: one.name, goods: one.goods }, { matter, goods })
  const isTold = [...openOffers].filter((close) => close(isPaid)).length > 0
  if (isTold) showError(PAID_BEFORE)
  return isTold
}

/**
 * For `api.ts`, before a record is asked for: gives what ends the payments that it shows to be over. An older reading
 * may still speak of an earlier payment.
 *
 *     const tell = beforeReading()
 *     const order = await …
 *     tell(orderName(id), isSettled(order))
 *
 * `isPaid`: over because it has been paid, not called off.
 */
export const beforeReading = () => {
  const askedAt = Date.now()
  const person = String(getUserId())
  return (matter: string, isOver?: boolean, isPaid = isOver) => {
    const payments = isOver ? openTries({ person, matter, isCostly: true }) : []
    if (!payments.length || payments.some(({ time }) => time > askedAt)) return
    closeTries(payments)
    if (isPaid && person === String(getUserId())) closeOffers({ name: matter })
  }
}

/** The provider has the money, and the record still asks for it: since when. */
export const awaitsNotice = (matter: Matter) => {
  const payment = standingTry(matter, true)
  return payment?.state === 'paid' ? payment.time : undefined
}

/** Whoever is led to what he has bought needn't hear of its payment. */
export const endNews = (matter: Matter) => {
  const payment = standingTry(matter, true)
  if (payment?.state === 'paid') closeAlike(payment)
}
