import { isOn, isSame, isZero, toNumber } from '@/common/values'
import { refundTypeText, type Refund } from './api'

const agreedText = ({ type, is_user_send: isSent, is_receipt, is_bus_send }: Refund) => {
  if (isSame(type, 30)) return '已退款'
  if (!toNumber(isSent)) return `已同意${refundTypeText(type)},请及时发货`
  if (toNumber(is_receipt)) return '已完成'
  if (!isSame(type, 20)) return '已发货,待退货退款'
  return toNumber(is_bus_send) ? '已发货,待用户收货' : '已发货,待商家发货'
}

const ENDS: Record<string, string> = { 2: '已拒绝', 3: '已完成', 4: '已取消', 5: '已关闭' }

/** How an application stands, in the buyer's words. */
export const statusText = (refund: Refund) => {
  const { status, is_agree: decision } = refund
  if (!isSame(status, 1)) return ENDS[String(status)] ?? ''
  if (isZero(refund, 'is_agree')) return '待处理'
  if (isSame(decision, 10)) return agreedText(refund)
  return isSame(decision, 20) ? '已拒绝' : ''
}

const isAgreed = ({ status, is_agree: decision }: Refund) => isSame(status, 1) && isSame(decision, 10)

export const canCancel = (refund: Refund) => isSame(refund.status, 1) && isZero(refund, 'is_agree')

export const canSend = (refund: Refund) =>
  isAgreed(refund) && !toNumber(refund.is_user_send) && !isSame(refund.type, 30)

export const canReceive = (refund: Refund) => isAgreed(refund) && isOn(refund.store_send_time)
