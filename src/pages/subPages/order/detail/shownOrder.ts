import type { Numeric } from '@/common/records'
import { formatTime } from '@/common/util'
import { isSame, toNumber } from '@/common/values'
import { kindOf } from '@/components/goods/kinds'
import type { Order, OrderGoods } from '@/components/order/api'
import { isUsable, refundState, type RefundState, type RefundView } from '@/components/order/parts'
import {
  hasPayDeadline,
  isEndless,
  isGroupFormed,
  isPaid,
  sortCodes,
  statusOf,
} from '@/components/order/states'

export interface ShownGoods extends OrderGoods {
  refund_status: RefundState
}

/** An order as its page shows it: its times are texts, empty ones where nothing has happened yet. */
export interface ShownOrder extends Order {
  goods: ShownGoods[]
}

export const isTicketing = ({ goods: [first] }: Order) => kindOf(first?.goods).isTicket

/** The ticket's partner says what can be done about a ticket. */
const refundOf = (order: Order, row: OrderGoods, view: RefundView): RefundState => {
  if (!isTicketing(order)) return refundState(order, row, view)
  const isClosed = view.isMerchant || view.isFreeBill || isSame(row.goods?.after_sales, 10)
  const state = toNumber(order.ticket?.ticket_refund_status)
  return isClosed || !state ? -1 : (state as RefundState)
}

/**
 * Codes don't name their goods. Once some are used or given back, only the back end knows whether a row has any left.
 */
export const isUnclear = ({ goods, vercode = [] }: ShownOrder, { refund_status: state }: ShownGoods) =>
  state === 1 && goods.length > 1 && vercode.length > 0 && !vercode.every(isUsable)

/** What is no stamp is a text already. */
const readTimes = (order: Order): Partial<Order> => {
  const stamps = Object.entries({ ...order, create_time: order.createtime ?? order.create_time })
  const times = stamps.filter(([name]) => name.includes('_time'))
  return Object.fromEntries(
    times.map(([name, stamp]) => [
      name,
      toNumber(stamp) > 0 ? formatTime(stamp as Numeric, 'info', '-') || String(stamp) : '',
    ]),
  )
}

/** Codes are used at the merchant's stores, by the person whom the first goods were bought for. */
const placeOfUse = ({ goods: [first], merchat }: Order): Order['store'] => ({
  name: first?.name,
  phone: first?.mobile,
  detail: merchat?.store ?? [],
})

export const readOrder = (answer: Order, view: RefundView): ShownOrder => ({
  ...answer,
  ...readTimes(answer),
  vercode: sortCodes(answer.vercode ?? []),
  store: isSame(answer.express_type, 3) ? placeOfUse(answer) : answer.store,
  goods: answer.goods.map((row) => ({ ...row, refund_status: refundOf(answer, row, view) })),
})

/** Until when the codes can be used, where that is worth a line. */
const codesEnd = (order: Order) => {
  const [code] = order.vercode ?? []
  const isUsable =
    isSame(order.express_type, 3) && !isTicketing(order) && isPaid(order) && isGroupFormed(order)
  const isOpen = statusOf(order.validity_status) === 0 && statusOf(order.is_closed) === 0
  if (!isUsable || !isOpen || !isSame(order.is_abnormal, 2) || !toNumber(code?.end_time)) return ''
  return isEndless(code) ? '永久有效' : formatTime(code.end_time as Numeric, 'info', '-')
}

/** What the banner says of the time that is left. */
export const deadlineText = (order: Order, timeToPay: string) => {
  if (hasPayDeadline(order)) return `剩${timeToPay}自动关闭`
  const end = codesEnd(order)
  return end && `到期时间: ${end}`
}
