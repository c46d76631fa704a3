import { showToast } from '@/platform/dialogs'
import { isNetworkMessage, messageOf, showError } from './messages'
import { isRecord } from './values'

/**
 * For the `catch` of what a person has asked for by a tap. The request layer shows most refusals, but is silent
 * when the connection is lost, which rejects with nothing, and at refusals in words of the network ("验证码超时"):
 * the tap would seem to have done its work.
 */
export const tellIfLost = (failure: unknown) => {
  if (failure === undefined) return showToast('暂时连不上服务，请稍后再试')
  if (!isRecord(failure) || failure.code !== 0) return
  const message = messageOf(failure)
  if (isNetworkMessage(message)) showError(message)
}

/** The back end has said no. Whoever is to log in first has not heard yet what it says to his request. */
export const hasSaidNo = (failure: unknown) => isRecord(failure) && [0, 2, 3].includes(Number(failure.code))

/** Nothing was done. Any other failure leaves open what has become of the request. */
export const isRefusal = (failure: unknown): failure is Record<string, unknown> =>
  hasSaidNo(failure) || (isRecord(failure) && failure.code === -1)
