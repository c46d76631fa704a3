import { fromCents, toCents } from '@/common/money'
import type { Numeric } from '@/common/records'
import { isMissing, isOn, isSame, isZero, toNumber } from '@/common/values'
import type { ActivityCardRecord } from '@/components/activityCard/api'
import type { ActivityCardOrderRecord, UserActivityCardRecord } from './api'

type Offer = Pick<ActivityCardRecord, 'item_num' | 'purchase_limit'>

/** The most cards of one purchase. */
export const mostCards = ({ item_num, purchase_limit }: Offer) => {
  const limit = isMissing(purchase_limit) ? -1 : toNumber(purchase_limit)
  const left = toNumber(item_num)
  return limit < 0 ? left : Math.min(left, limit)
}

export const totalOf = (price: Numeric | undefined, count: number) => fromCents(toCents(price) * count)

/** A card without a status counts as activated. */
export const canBeActivated = ({ status }: Pick<UserActivityCardRecord, 'status'>) =>
  !isMissing(status) && toNumber(status) < 2

const ORDER_STATES: Record<string, [text: string, color: string]> = {
  10: ['未支付', 'var(--help-ink)'],
  20: ['超时取消', 'var(--help-ink)'],
  21: ['已取消', ''],
  30: ['已付款', 'var(--theme-ink)'],
  31: ['已退款', 'var(--help-ink)'],
}
const REFUND_STATES: Record<string, string> = { 1: '退款中', 2: '已退款', 3: '退款失败' }
const CARD_STATES: Record<string, string> = { 0: '未绑定', 1: '已绑定', 2: '已激活' }

export const orderState = ({ order_status }: ActivityCardOrderRecord) => {
  const [text, color] = ORDER_STATES[String(order_status)] ?? ['', '']
  return { text, color }
}

/** A refund says more than the card's own state. */
export const cardState = (order: ActivityCardOrderRecord) => {
  const { is_has_refund: refund, refund_reject_reason: reason, order_status, status } = order
  if (isOn(refund)) return (isSame(refund, 3) && reason) || (REFUND_STATES[String(refund)] ?? '')
  return isSame(order_status, 30) ? (CARD_STATES[isZero(order, 'status') ? 0 : String(status)] ?? '') : ''
}
