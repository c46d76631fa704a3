import { showInPlaceOf, type ModalOptions } from '@/platform/dialogs'
import type { Matter } from './matter'
import { closeAlike, isInDoubt, standingTry } from './openTries'
import { PAID_BEFORE } from './paymentNews'
import { forgetRepeat } from './repeats'

/** Whoever goes to see for himself knows then: he is asked again only about money or points. */
export const lookAfter = (matter: Matter) => {
  const entry = standingTry(matter, false)
  if (entry && matter.look) closeAlike(entry)
  matter.look?.()
}

/**
 * What people should know of an earlier try stands before a `refusal` of which they have just been told, in the same
 * dialog: "the code has been used" alone would send away a customer whose code this clerk has used himself.
 */
export const explain = (words: string, refusal = '', buttons: ModalOptions = { showCancel: false }) =>
  showInPlaceOf(refusal, { title: '友情提示', content: withRefusal(words, refusal), ...buttons })

export const withRefusal = (words: string, refusal?: string) => [words, refusal].filter(Boolean).join('\n')

const offerLook = async (words: string, matter: Matter, refusal?: string) => {
  const { look } = matter
  const buttons = { showCancel: Boolean(look), confirmText: look ? '去查看' : '知道了' }
  if ((await explain(words, refusal, buttons)).confirm) lookAfter(matter)
}

/** After an answer was lost: tells what may have been done, and leads there. `refusal`: why its record can't be read. */
export const tellOfLoss = (matter: Matter, reason: string, refusal?: string) => {
  const start = reason ? `${reason}\n` : '暂时没有收到结果，'
  return offerLook(`${start}${matter.guess}，请先查看再决定是否重试。`, matter, refusal)
}

/** What was tried again has been refused: that may only mean that the first try has worked. */
export const tellOfFirstTry = (matter: Matter, refusal: string) =>
  offerLook(`上一次没有收到结果，${matter.guess}。`, matter, refusal)

/** The same where the earlier payment is known to have worked. */
export const tellPaidBefore = (refusal: string) => explain(PAID_BEFORE, refusal)

/** The same where the back end has refused before anything was sent again. */
export const hearRefusal = (matter: Matter, refusal: string) => {
  const entry = standingTry(matter)
  if (!entry || !isInDoubt(matter)) return
  forgetRepeat(entry, matter)
  tellOfFirstTry(matter, refusal)
}
