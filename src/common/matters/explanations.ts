import { showInPlaceOf, type ModalOptions } from '@/platform/dialogs'
import { coverPage, topPage } from '@/platform/pages'
import type { Matter } from './matter'
import { closeAlike, isAtProvider, isInDoubt, openTry } from './openTries'
import { PAID_BEFORE } from './paymentNews'
import { forgetRepeat } from './repeats'

/** For whoever was asked for money and may have paid since: without an answer the back end may not know of it. */
export const collect = async (matter: Matter) => {
  const payment = openTry(matter, true)
  if (!payment || !matter.check) return
  const uncover = coverPage('正在核对')
  await matter.check(payment.order).finally(uncover)
}

/** For what a payment provider may have taken, where none of our pages shows it. */
export const LOOK_OUTSIDE = '请在微信或支付宝的账单中查看是否已付款，以免重复支付。'

/** Nothing where only the payment provider shows what has come of it. */
export const lookOf = (matter: Matter) => {
  const payment = openTry(matter, true)
  if (matter.isBilledOutside && isAtProvider(payment)) return undefined
  return (payment?.awaits && matter.along?.look) || matter.look
}

/** Whoever looks for himself then knows what has come of it, and is asked about it no more, unless it took money. */
export const lookAfter = async (matter: Matter) => {
  const look = lookOf(matter)
  if (!look) return
  const first = openTry(matter, false)
  if (first) closeAlike(first)
  const page = topPage()
  await collect(matter)
  if (topPage() === page) look()
}

/**
 * The person has just been told of a `refusal`. What he should know of his earlier try comes before it in the same
 * dialog: the words "the code has been used" alone make a clerk send away a customer whose code he has used himself.
 */
export const explain = (words: string, refusal = '', buttons: ModalOptions = { showCancel: false }) =>
  showInPlaceOf(refusal, { title: '友情提示', content: withRefusal(words, refusal), ...buttons })

export const withRefusal = (words: string, refusal?: string) => [words, refusal].filter(Boolean).join('\n')

const offerLook = async (words: string, matter: Matter, refusal?: string) => {
  const look = lookOf(matter)
  const buttons = { showCancel: Boolean(look), confirmText: look ? '去查看' : '知道了' }
  if ((await explain(words, refusal, buttons)).confirm) lookAfter(matter)
}

/** `reason`: what the back end said instead. `refusal`: why the record can't show what has come of it. */
export const tellOfLoss = (matter: Matter, reason: string, refusal?: string) => {
  const start = reason ? `${reason}\n` : '暂时没有收到结果，'
  return offerLook(`${start}${matter.guess}，请先查看再决定是否重试。`, matter, refusal)
}

export const tellOfFirstTry = (matter: Matter, refusal: string) =>
  offerLook(`上一次没有收到结果，${matter.guess}。`, matter, refusal)

export const tellPaidBefore = (refusal: string) => explain(PAID_BEFORE, refusal)

/** For a refusal that comes before anything is sent again: the reason may be that the first try has worked. */
export const hearRefusal = (matter: Matter, refusal: string) => {
  const first = openTry(matter)
  if (!first || !isInDoubt(matter)) return
  forgetRepeat(first, matter)
  tellOfFirstTry(matter, refusal)
}
