import { showToast } from '@/platform/dialogs'
import { isNetworkMessage, messageOf, showError } from './messages'
import { isRecord } from './values'

/** What the back end has said in place of what was asked for; `failure` may be the whole HTTP answer. */
const answerIn = (failure: unknown) => {
  const isRaw = isRecord(failure) && 'statusCode' in failure
  // Behind any other status the answer is that of a back end that broke down on the way.
  const body = isRaw ? failure.statusCode === 200 && failure.data : failure
  return isRecord(body) && [0, 2, 3, -1].includes(body.code as number) ? body : undefined
}

/** For a record that didn't come: why, where the back end has said it. */
export const reasonOf = (failure: unknown) => messageOf(answerIn(failure) ?? {})

/** The words of the network in which the back end has refused ("验证码超时"): the request layer keeps them to itself. */
export const untoldReason = (failure: unknown) => {
  const reason = reasonOf(failure)
  return answerIn(failure)?.code === 0 && isNetworkMessage(reason) ? reason : ''
}

/**
 * What has become of a request that failed.
 *
 * | | |
 * |---|---|
 * | `refused` | the back end has said no: nothing was done |
 * | `login` | nothing was done either, but it has not looked at the request: whoever asks has to log in first |
 * | `unknown` | it may have been done: no answer, or one in words of the network ("connect timeout") |
 */
export const outcomeOf = (failure: unknown): 'refused' | 'login' | 'unknown' => {
  const answer = answerIn(failure)
  if (!answer || untoldReason(failure)) return 'unknown'
  return answer.code === -1 ? 'login' : 'refused'
}

/**
 * For the `catch` of what a person has asked for by a tap. The request layer shows most refusals, but is silent
 * when the connection is lost, which rejects with nothing, and at refusals in words of the network: the tap would
 * seem to have done its work.
 */
export const tellIfLost = (failure: unknown) => {
  if (failure === undefined) return showToast('暂时连不上服务，请稍后再试')
  const reason = untoldReason(failure)
  if (reason) showError(reason)
}
