import { isRefusal } from '@/common/lostConnection'
import type { Submission } from '@/common/submission'
import { showToast } from '@/platform/dialogs'

interface Change {
  send: () => Promise<unknown>
  /** Reads again what was changed, unless the back end has refused: what was ticked then stays. */
  reload: () => Promise<unknown>
}

/** Sends what a leader has done, once, and shows what has come of it. */
export const sendChange = (sending: Pick<Submission, 'send'>, { send, reload }: Change) => {
  let isRefused = false
  const watched = () =>
    send().catch((failure: unknown) => {
      isRefused = isRefusal(failure)
      throw failure
    })
  return sending.send(watched, { reread: () => (isRefused ? undefined : reload()) })
}

/** What the back end says to it. */
export const tellAnswer = ({ msg }: { msg?: string }, icon: 'none' | 'success' = 'none') => {
  if (msg) showToast(msg, { icon })
}
