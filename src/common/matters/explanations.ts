import { showModal } from '@/platform/dialogs'
import type { Matter } from './matter'
import { closeAlike, isInDoubt, standingTry } from './openTries'
import { forgetRepeat } from './repeats'

/** Whoever goes to see for himself knows then: he is asked again only about money or points. */
export const lookAfter = (matter: Matter) => {
  const entry = standingTry(matter, false)
  if (entry && matter.look) closeAlike(entry)
  matter.look?.()
}

const offerLook = async (content: string, matter: Matter) => {
  const { look } = matter
  const { confirm } = await showModal({
    title: '友情提示',
    content,
    showCancel: Boolean(look),
    confirmText: look ? '去查看' : '知道了',
  })
  if (confirm) lookAfter(matter)
}

/** After an answer was lost: tells what may have been done, and leads there. */
export const tellOfLoss = (matter: Matter, reason: string) =>
  offerLook(
    `${reason ? `${reason}\n` : '暂时没有收到结果，'}${matter.guess}，请先查看再决定是否重试。`,
    matter,
  )

/** After a refusal of what was tried again: it may only mean that the first try has worked. */
export const tellOfFirstTry = (matter: Matter) => offerLook(`上一次没有收到结果，${matter.guess}。`, matter)

/** The back end has refused before anything was sent again. It may only mean that the first try has worked. */
export const hearRefusal = (matter: Matter) => {
  const entry = standingTry(matter)
  if (!entry || !isInDoubt(matter)) return
  forgetRepeat(entry, matter)
  tellOfFirstTry(matter)
}
