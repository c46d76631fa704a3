import { showInPlaceOf, type ModalOptions } from '@/platform/dialogs'
import type { Matter } from './matter'
import { closeAlike, isInDoubt, openTry } from './openTries'
import { PAID_BEFORE } from './paymentNews'
import { forgetRepeat } from './repeats'

/** Whoever looks for himself then knows what has come of it, and is asked about it no more, unless it took money. */
export const lookAfter = (matter: Matter) => {
  const first = openTry(matter, false)
  if (first && matter.look) closeAlike(first)
  matter.look?.()
}

/**
 * The person has just been told of a `refusal`. What he should know of his earlier try comes before it in the same
 * dialog: the words "the code has been used" alone make a clerk send away a customer whose code he has used himself.
 */
export const explain = (words: string, refusal = '', buttons: ModalOptions = { showCancel: false }) =>
  showInPlaceOf(refusal, { title: '友情提示', content: withRefusal(words, refusal), ...buttons })

export const withRefusal = (words: string, refusal?: string) => [words, refusal].filter(Boolean).join('\n')

const offerLook = async (words: string, matter: Matter, refusal?: string) => {
  const { look } = matter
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
