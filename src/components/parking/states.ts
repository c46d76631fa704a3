import { dateFormat, shopDateFormat } from '@/common/dates'
import { fromCents, toCents } from '@/common/money'
import type { Numeric } from '@/common/records'
import { isMissing, isOn, isSame, isZero, toNumber, wholeText } from '@/common/values'
import type { ActionButton, OrderCode } from '@/components/order/api'
import { statusOf } from '@/components/order/states'
import type { ParkingOrder } from './api'

/** What follows from the states of a parking order. */

export const idOf = ({ order_id, id }: ParkingOrder) => order_id || id || ''

/** The `Matter` of an order has this name on every page, for its driver and for the merchant. */
export const parkingName = (id: Numeric) => `parking order ${id}`

/** As plates are stored: 沪A12345, however it was typed ("沪a·12345"). */
export const plateOf = (typed: string) =>
  typed
    .normalize('NFKC')
    .replace(/[^\p{L}\d]/gu, '')
    .toUpperCase()

export const PARKING_STATES = ['取消', '已预约', '已入场', '已离场']

/** "0.00" counts, the number 0 doesn't. */
export const isStated = (amount: Numeric | undefined) => !isMissing(amount) && amount !== 0

/** Paid for, and still there. */
export const isToLeave = ({ pay_status: state, status }: ParkingOrder) =>
  statusOf(state) === 20 && !isSame(status, 3)

/** Before coupon and points, as long as nothing has been paid. */
export const firstCharge = (order: ParkingOrder) => {
  const { pay_price: paid, total_price: total, parking_fee: fee, pay_status: state } = order
  return statusOf(state) !== 20 && !toNumber(paid) ? [total, fee?.total_price].find(toNumber) : undefined
}

/** What is owed, else what has been paid: `pay_price` may be "0.00" or an earlier payment while something is owed. */
export const priceOf = (order: ParkingOrder) => {
  const { pay_price: paid, total_price: total, coupon_price: saved, integral_rebate_money: rebate } = order
  const charge = toCents(firstCharge(order))
  if (charge) return fromCents(Math.max(0, charge - toCents(saved) - toCents(rebate)))
  const rest = order.parking_fee?.total_price
  const owesRest = isToLeave(order) && (isSame(order.leave_status, 1) || offersPayment(order))
  return owesRest && toNumber(rest) ? rest : [paid, total].find(isStated)
}

/** Hours for which a car that has come in pays nothing, while nothing is owed. */
export const freeHours = (order: ParkingOrder) => {
  const hours = order.parking_fee?.free_hours
  return isSame(order.status, 2) && toNumber(hours) > 0 && !priceOf(order) ? hours : undefined
}

/** In a list. */
export const stateText = (order: ParkingOrder) => {
  if (isToLeave(order)) return `已支付(${isSame(order.leave_status, 1) ? '已超时' : '请尽快离场'})`
  return PARKING_STATES[order.status as number] ?? String(order.status ?? '')
}

/** On the order's own page: how it stands, and until when. */
export const stateOf = (order: ParkingOrder): [state: string, hint: string] => {
  const { store, stay_time: stay } = order
  if (isToLeave(order)) {
    const isLate = isSame(order.leave_status, 1)
    const deadline = wholeText`请在支付后${store?.after_pay_expire}分钟内离场`
    return ['已支付', isLate ? '支付凭证已失效，请补齐费用后离场' : deadline]
  }
  const words = (order.order_status ?? []).filter(({ value }) => isOn(value)).map(({ text }) => text)
  const hint = wholeText`${freeHours(order)}小时内离场免费` || wholeText`停放时间：${stay}`
  return [words.join(' '), isSame(order.status, 2) ? hint : '']
}

/** A moment as it is to be read; what is none is shown as it came. */
export const momentText = (time: Numeric | undefined) =>
  isOn(time) ? dateFormat(time, { fallback: String(time) }) : ''

const shortTime = (time: Numeric | undefined, format: string) =>
  shopDateFormat(time, { format, fallback: '' })

export const slotOf = ({ book_start_time: from, book_end_time: to }: ParkingOrder) => ({
  start: shortTime(from, 'MM-DD HH:mm'),
  end: shortTime(to, 'HH:mm'),
})

/** Where the car is by now, or when it is expected. */
export const movementOf = (order: ParkingOrder) => {
  const [came, left] = [momentText(order.begin_time), momentText(order.end_time)]
  if (left) return `${left}离场`
  if (came) return `${came}入场`
  const { start, end } = slotOf(order)
  return start && `${start}~${end}预约`
}

const CODE_STATES = ['未核销', '已核销', '已退款', '已失效']

export const codesOf = ({ vercode = [] }: ParkingOrder): (OrderCode & { state: string })[] =>
  vercode.map((code, index) => ({
    is_refund: 0,
    vercode_id: code.code ?? index,
    ...code,
    check_status: code.check_status ?? '',
    state: CODE_STATES[toNumber(code.check_status)] ?? '',
  }))

/** What the back end lets the driver do. */
export const buttonsOf = ({ app_show_button: buttons = [] }: ParkingOrder): ActionButton[] =>
  buttons.filter(({ value }) => isSame(value, 1))

export const offersPayment = (order: ParkingOrder) => buttonsOf(order).some(({ event }) => event === 'pay')

/**
 * Whether nothing is left to pay; nothing where the record doesn't say. Whoever stays too long after he has paid owes the
 * rest, also when the button for it is missing.
 */
export const isSettled = (order: ParkingOrder) => {
  if (offersPayment(order)) return false
  const { app_show_button: buttons, leave_status: late, pay_status: state, status } = order
  const isPaid = statusOf(state) === 20 && (isSame(status, 3) || (Boolean(buttons) && !isSame(late, 1)))
  return isPaid || isZero(order, 'status') || undefined
}

/** What drivers read who still want to pay for it; empty where they can. */
export const whyNotPayable = (order: ParkingOrder) => {
  if (!isSettled(order)) return ''
  return isZero(order, 'status') ? '订单已取消，无法支付' : '订单已支付，无需再次支付'
}
