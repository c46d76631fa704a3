import { hideLoadingIndicator, showLoadingIndicator, showModal } from '@/platform/dialogs'
import { tellIfLost } from './lostConnection'
import { getUserId } from './login'

/** Something that can be done only once, or costs something each time. */
export interface Once<Value = unknown> {
  /** What it is about, in one text: "card/activate 12". Other pages that send the same write the same. */
  about: string
  /** What may have been done: "卡片可能已经添加成功". */
  guess: string
  /** Leads to where it would stand, or reads it again. Without it people are only warned. */
  look?: () => unknown
  /** Finds out by a question that changes nothing, and gives the answer if it has been done. Then nobody is asked. */
  check?: () => Promise<Value | null | undefined>
}

const open = new Set<string>()
const keyOf = (about: string) => `${getUserId()} ${about}`

/**
 * What may have arrived although its answer was lost. It stays known on every page, to the person who has sent it,
 * until a clear answer comes.
 */
export const doubts = {
  note: (about: string) => void open.add(keyOf(about)),
  end: (about: string) => void open.delete(keyOf(about)),
  has: (about: string) => open.has(keyOf(about)),
}

interface Finding<Value> {
  /** Nothing stands in the way of sending it. */
  free: boolean
  /** It has been done before. */
  answer?: Value
}

const findOut = async <Value>(about: string, check: () => Promise<Value | null | undefined>) => {
  showLoadingIndicator('正在核对', { mask: true })
  try {
    const answer = (await check()) ?? undefined
    doubts.end(about)
    return { free: answer === undefined, answer }
  } catch (failure) {
    tellIfLost(failure)
    return { free: false }
  } finally {
    hideLoadingIndicator()
  }
}

/** Before something is sent that may have been sent already. */
export const lookFirst = async <Value>({
  about,
  guess,
  look,
  check,
}: Once<Value>): Promise<Finding<Value>> => {
  if (!doubts.has(about)) return { free: true }
  if (check) return findOut(about, check)
  const { confirm } = await showModal({
    title: '友情提示',
    content: `上一次没有收到结果，${guess}。请先查看，以免重复。`,
    confirmText: look ? '去查看' : '知道了',
    cancelText: '再次提交',
    compulsory: true,
  })
  doubts.end(about)
  if (confirm) look?.()
  return { free: !confirm }
}

/** After an answer was lost: tells what may have been done, and leads there. */
export const offerLook = async ({ about, guess, look }: Once) => {
  const content = `暂时没有收到结果，${guess}，请先查看再决定是否重试。`
  const { confirm } = await showModal({ title: '友情提示', content, confirmText: '去查看' })
  if (!confirm) return
  doubts.end(about)
  look?.()
}
