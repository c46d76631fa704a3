import { toCents } from '@/common/money'
import type { Numeric } from '@/common/records'
import { isOn, isSame, isZero, toNumber } from '@/common/values'
import type { Order, OrderCode, OrderGoods, Status } from './api'

/** What follows from the states of an order. */

/** How whatever is open of it is remembered. */
export const orderName = (id: Numeric) => `order ${id}`

export const statusOf = (status: Status | null | undefined) =>
  toNumber(typeof status === 'object' ? status?.value : status)

const PAY_METHODS: Record<string, string> = { wechat: '微信', alipay: '支付宝', admin: '后台付款' }

/** `balance` is the operator's word for it. */
export const payMethod = (type: string | undefined, balance: string) => PAY_METHODS[type ?? ''] ?? balance

export const isPaid = (order: Order) => statusOf(order.pay_status) === 20

/** 10: still open. */
export const isClosed = (order: Order) =>
  statusOf(order.is_closed) === 1 || (!isPaid(order) && toNumber(order.order_status) > 10)

/** What the back end lets the buyer do. */
export const shownButtons = ({ app_show_button: buttons = [] }: Order) =>
  buttons.filter(({ value }) => value === 1).map(({ event }) => event)

export const offersPayment = (order: Order) => shownButtons(order).includes('pay')

/** Whether nothing is left to pay; nothing where the record doesn't say. */
export const isSettled = (order: Order) => {
  if (offersPayment(order)) return false
  return isPaid(order) || isClosed(order) || undefined
}

export const isShipped = (order: Order) => statusOf(order.delivery_status) === 20

export const isReceived = (order: Order) => statusOf(order.receipt_status) === 20

export const reviewOf = ({ comment_id: own, comment }: Order) => [own, comment?.comment_id].find(isOn)

export const isSet = (amount: Numeric | null | undefined) => toCents(amount) !== 0

/** Orders of a buying group count once the group is complete. */
const hasEnoughBuyers = ({ group_status: state }: Order) => isSame(state, 1) || isSame(state, 3)

export const isGroupFormed = (order: Order) => !toNumber(order.groups_id) || hasEnoughBuyers(order)

export const isAwaitingPayment = (order: Order) =>
  statusOf(order.pay_status) === 10 && isSame(order.order_status, 10) && toNumber(order.payEndTime) !== 0

export const stateImage = (order: Order) => {
  const name = () => {
    if (statusOf(order.is_closed) === 1) return 'yiguanbi'
    if (statusOf(order.pay_status) === 10) return 'daifukuan'
    if (isSame(order.express_type, 3)) return 'daishiyong'
    if (statusOf(order.delivery_status) === 10) return 'daifahuo'
    return statusOf(order.receipt_status) === 10 ? 'daishouhuo' : 'yiwancheng'
  }
  return `static/images/order/${name()}.png`
}

/** "2分钟5秒". */
export const payTimeLeft = (seconds: number) => {
  const minutes = Math.floor(seconds / 60)
  return `${minutes > 0 ? `${minutes}分钟` : ''}${Math.floor(seconds) % 60}秒`
}

// --- Write-off codes -------------------------------------------------------------------------------------

export const isEndless = ({ end_time: end }: Pick<OrderCode, 'end_time'>) => isSame(end, -1)

/** Can still be handed over: neither used nor on its way back. */
export const isUsable = (code?: Partial<Pick<OrderCode, 'check_status' | 'is_refund'>>) =>
  isZero(code?.check_status) && !toNumber(code?.is_refund)

export const sortCodes = (codes: OrderCode[]) =>
  [...codes].sort((one, other) => toNumber(one.check_status) - toNumber(other.check_status))

/** The money may be back before the code says so. */
const isRefunded = ({ is_refund: refund, check_status: state }: OrderCode) =>
  isSame(state, 2) || isSame(refund, 30)

export const codeState = (code: OrderCode, now: number) => {
  const state = toNumber(code.check_status)
  if (toNumber(code.is_refund)) return isRefunded(code) ? '已退款' : '售后中'
  if (state !== 0) return state === 1 ? '已核销' : '已退款'
  // -1 for one that never ends; some come without any.
  const end = toNumber(code.end_time)
  return end > 0 && now > end * 1000 ? '已过期' : '未核销'
}

/** Merchants may see parts of a code only. */
export const maskCode = (code: Numeric | undefined, isMasked: boolean) => {
  const text = String(code ?? '')
  return isMasked && text ? `${text.slice(0, 3)}***${text.slice(6, 9)}` : text
}

// --- After-sales -----------------------------------------------------------------------------------------

/** -1 none, 1 may be applied for, 2 under way, 3 finished. */
export type RefundState = -1 | 1 | 2 | 3

const HOUR = 60 * 60 * 1000
const DAY = 24 * HOUR

const codesState = (order: Order): RefundState => {
  const codes = order.vercode ?? []
  const free = codes.filter(({ is_refund: state }) => isZero(state)).length
  const refunded = codes.filter(isRefunded).length
  if (free === 0) return codes.length === 1 ? 2 : 3
  if (free < codes.length) return free === codes.length - refunded ? 1 : 2
  const isReceived = statusOf(order.receipt_status) === 20
  return isReceived || isSame(order.is_refund, 30) ? -1 : 1
}

const refundedState = (order: Order, row: OrderGoods): RefundState => {
  if (!isSame(order.is_refund, 20)) return -1
  return ({ 1: 2, 2: 1 } as const)[toNumber(row.refund?.status) as 1 | 2] ?? -1
}

/** How far goods are on their way back, for whoever can't apply: the merchant who packs them. */
export const returnState = (
  { is_refund: state }: Pick<Order, 'is_refund'>,
  { refund, refund_status }: OrderGoods,
): Numeric => {
  if (refund_status !== undefined) return refund_status
  return (toNumber(state) > 10 && ({ 1: 2, 3: 3 } as const)[toNumber(refund?.status) as 1 | 3]) || -1
}

const deliveryState = (order: Order, now: number): RefundState => {
  const isSent = isSame(order.express_type, 1) || isSame(order.express_type, 6)
  const receipt = statusOf(order.receipt_status)
  if (receipt === 10) {
    if (isSent) return statusOf(order.delivery_status) === 10 ? 1 : -1
    return isSame(order.express_type, 2) ? 1 : -1
  }
  const end = toNumber(order.receipt_time) * 1000 + toNumber(order.after_sale_minutes) * DAY
  return receipt === 20 && isSent && toNumber(order.receipt_time) && now < end ? 1 : -1
}

export interface RefundView {
  now: number
  isFreeBill: boolean
  /** Nothing of the order can be given back. */
  isFinal: boolean
  isMerchant: boolean
}

/** What the buyer can do about one goods row. `receipt_time` counts in Unix seconds here. */
export const refundState = (order: Order, row: OrderGoods, view: RefundView): RefundState => {
  const {
    after_sales: allowed,
    after_sales_detail: rule = {},
    validity,
    validity_starttime: range,
  } = row.goods ?? {}
  if (view.isFreeBill || view.isFinal || view.isMerchant || isSame(allowed, 10)) return -1
  if (isSame(rule.status, 20)) {
    if (statusOf(order.validity_status) === 1) return -1
    const notice = toNumber(rule.alow_day) * DAY + toNumber(rule.alow_house) * HOUR
    if (isSame(validity, 30) && toNumber(range?.[1]) < view.now + notice) return -1
  }
  if (!isPaid(order)) return -1
  if (toNumber(order.groups_group_id) && !hasEnoughBuyers(order)) return -1
  if (isSame(order.express_type, 3)) return isSame(allowed, 20) ? codesState(order) : -1
  return toNumber(order.is_refund) > 10 ? refundedState(order, row) : deliveryState(order, view.now)
}
