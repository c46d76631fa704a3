import { hideLoadingIndicator, hideToast, showLoadingIndicator, showModal } from '@/platform/dialogs'
import { isRefusal, tellIfLost } from './lostConnection'
import { getUserId } from './login'

/** Something that can be done only once, or costs something each time. */
export interface Once<Found = unknown> {
  /** What it is about, in one text: "card/activate 12". Other pages that send the same write the same. */
  about: string
  /** What may have been done: "卡片可能已经添加成功". */
  guess: string
  /** Leads to where it would stand, or reads it again. Without it people are only warned. */
  look?: () => unknown
  /**
   * Finds out by a question that changes nothing: an answer that is neither empty nor false says that it has been done,
   * and nobody is asked.
   */
  check?: () => Promise<Found | false | null | undefined>
  /** Another try does no harm, as the back end refuses it; people then hear that the first may have worked. */
  mayRepeat?: boolean
}

/** Each with the question that tells, if there is one. */
const open = new Map<string, Once['check']>()
const keyOf = (about: string) => `${getUserId()} ${about}`

/**
 * What may have arrived although its answer was lost. It stays known on every page, to the person who has sent it,
 * until a clear answer comes.
 */
export const doubts = {
  note: (about: string, check?: Once['check']) => void open.set(keyOf(about), check),
  end: (about: string) => void open.delete(keyOf(about)),
  has: (about: string) => open.has(keyOf(about)),
}

interface Finding<Found> {
  /** Nothing stands in the way of sending it. */
  free: boolean
  /** It has been done before. */
  answer?: Found
}

/** Nothing when the question itself is refused: it will never tell. */
const findOut = async <Found>(
  about: string,
  check: NonNullable<Once<Found>['check']>,
): Promise<Finding<Found> | undefined> => {
  hideToast()
  showLoadingIndicator('正在核对', { mask: true })
  try {
    const answer = (await check()) || undefined
    doubts.end(about)
    return { free: !answer, answer }
  } catch (failure) {
    if (isRefusal(failure)) return undefined
    tellIfLost(failure)
    return { free: false }
  } finally {
    hideLoadingIndicator()
  }
}

/** Before something is sent that may have been sent already. */
export const lookFirst = async <Found>({
  about,
  guess,
  look,
  mayRepeat,
}: Once<Found>): Promise<Finding<Found>> => {
  if (!doubts.has(about)) return { free: true }
  // Of the lost try: the page may be another one by now.
  const check = open.get(keyOf(about)) as Once<Found>['check']
  const finding = check && (await findOut(about, check))
  if (finding) return finding
  if (mayRepeat) return { free: true }
  const { confirm } = await showModal({
    title: '友情提示',
    content: `上一次没有收到结果，${guess}。请先查看，以免重复。`,
    confirmText: look ? '去查看' : '知道了',
    cancelText: '再次提交',
    compulsory: true,
  })
  if (confirm && look) {
    doubts.end(about)
    look()
  }
  return { free: !confirm }
}

const offerLook = async ({ about, look }: Once, content: string) => {
  const { confirm } = await showModal({
    title: '友情提示',
    content,
    showCancel: Boolean(look),
    confirmText: look ? '去查看' : '知道了',
  })
  if (!confirm || !look) return
  doubts.end(about)
  look()
}

/** After an answer was lost: tells what may have been done, and leads there. */
export const tellOfLoss = (once: Once) =>
  offerLook(once, `暂时没有收到结果，${once.guess}，请先查看再决定是否重试。`)

/** After a refusal of what was tried again: it may only mean that the first try has worked. */
export const tellOfFirstTry = (once: Once) => offerLook(once, `上一次没有收到结果，${once.guess}。`)

/** Sends it, and looks at once whether it has been done when the answer gets lost. */
export const sendOnce = async <Value, Found>(request: () => Promise<Value>, once: Once<Found>) => {
  const { about, check } = once
  const isRepeated = doubts.has(about)
  try {
    const answer = await request()
    doubts.end(about)
    return answer
  } catch (failure) {
    if (isRefusal(failure)) {
      doubts.end(about)
      if (isRepeated) tellOfFirstTry(once)
      throw failure
    }
    doubts.note(about, check)
    if (!check) throw failure
    showLoadingIndicator('正在核对', { mask: true })
    // It may still be on its way: only a yes counts.
    const found = await check().catch(() => undefined)
    if (!found) throw failure
    doubts.end(about)
    return found
  }
}
