import { showToast } from '@/platform/dialogs'

/**
 * For the `catch` of what a person has asked for by a tap. The request layer shows every refusal, but is silent
 * when the connection is lost, and rejects with nothing: the tap would seem to have done its work.
 */
export const tellIfLost = (failure: unknown) => {
  if (failure === undefined) showToast('暂时连不上服务，请稍后再试')
}
