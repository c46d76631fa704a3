import { app } from '@/common/app'
import type { Numeric } from '@/common/records'

/** How the operator names the states of an after-sale. */
export interface RefundTexts {
  refundingText: string
  refundedText: string
  applyRefundText: string
}

const FALLBACK: RefundTexts = {
  refundingText: '已申请售后',
  refundedText: '已完成售后',
  applyRefundText: '申请售后',
}

export const fetchRefundTexts = async (orderId: Numeric) => {
  const answer = await app
    ._postP<{ notToutiao?: RefundTexts }>('order/getRefundShowText', { order_id: orderId })
    .catch(() => null)
  return answer?.data?.notToutiao ?? FALLBACK
}
