import { isTurnedAway, outcomeOf, reasonOf, TOO_BUSY, untoldReason } from '@/common/lostConnection'
import { LOOK_OUTSIDE } from '@/common/matters'
import { showError } from '@/common/messages'
import type { RawAnswer, TransportFailure } from '@/common/requests'
import { isMissing, isRecord, isSame, toNumber } from '@/common/values'
import { hideLoadingIndicator, showModal } from '@/platform/dialogs'
import type { PayResult } from '@/platform/payment'

export type PayEnd = RawAnswer | TransportFailure

/** Nobody knows whether the money has gone: whoever tries again might pay twice. */
export const NO_RESULT = '暂时没有收到支付结果，订单可能已经生成或付款。请先查看订单或余额，以免重复支付。'

export const NO_RESULT_HERE = `暂时没有收到支付结果，${LOOK_OUTSIDE}`

/** What the person has to hear of a request that has brought no order; empty where the request layer has said it. */
export const messageAtEnd = (end: PayEnd) => {
  if (isTurnedAway(end)) return TOO_BUSY
  if (outcomeOf(end) === 'unknown') {
    const reason = untoldReason(end)
    return reason ? `${reason}\n请先查看订单，再决定是否重新支付。` : NO_RESULT
  }
  const isSilent = 'data' in end && isRecord(end.data) && end.data.code === 3
  return isSilent ? reasonOf(end) || '支付失败' : ''
}

export const wordsOfFailure = ({ reason }: PayResult) => reason ?? '支付失败'

/** For pages where a failed payment changes nothing to be seen. Whoever has called it off knows. */
export const tellPayFailure = (failure: PayResult) => {
  if (!/cancel/i.test(failure.errMsg)) showError(wordsOfFailure(failure))
}

export const UNPAID = '订单未支付'

/** Of an order, which stays to be paid. */
export const tellUnpaid = (failure: PayResult) => {
  hideLoadingIndicator()
  showError(/cancel/i.test(failure.errMsg ?? '') ? UNPAID : wordsOfFailure(failure))
}

/**
 * Whoever chooses an empty balance may fill it up first, where the operator (`balance_open`) lets people do so. One that
 * hasn't been read isn't empty.
 */
export const wantsRecharge = async (method: string, balance: string, isOffered: unknown) => {
  if (method !== 'balance' || !isSame(isOffered, 1) || isMissing(balance) || toNumber(balance)) return false
  return (await showModal({ title: '提示', content: '是否前往充值页面进行充值？' })).confirm
}
