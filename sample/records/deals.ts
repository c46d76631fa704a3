import { now } from '../clock.ts'
import { cents, partsOf } from '../prices.ts'
import type { Shop } from '../shop.ts'
import { Refusal } from '../theme.ts'
import { callOffComing } from './appointments.ts'
import { isSpent } from './bargains.ts'
import { BY_LEADER } from './communityOrders.ts'
import { isTaken } from './coupons.ts'
import { codesFor } from './giftCodes.ts'
import { groupOf, isInGroup, stateOf as groupState } from './groups.ts'
import {
  beginOf,
  endOf,
  isHeld,
  isSent,
  isUsable,
  keptOf,
  keptPart,
  codesOfLine,
  paidFor,
  piecesIn,
  TIME_TO_PAY,
  type Code,
  type Handover,
  type Order,
  type OrderLine,
  type Purchase,
} from './orders.ts'
import { createSale, type Sale } from './otherSales.ts'
import { splitByMerchant } from './paidCarts.ts'
import { changePoints, moveMoney } from './purse.ts'
import { endOvertaken } from './refunds.ts'
import { settleCommission } from './salesmen.ts'
import { stockFault, takeStock } from './stock.ts'

/** What happens to a purchase: it is paid, handed over, given back. Nothing else writes that down. */

const buyerOf = ({ users }: Shop, { user_id }: Purchase) => users.find((user) => user.user_id === user_id)

const isOrder = (purchase: Order | Sale): purchase is Order => 'lines' in purchase

const titleOf = (purchase: Order | Sale) =>
  isOrder(purchase) ? purchase.lines.map(({ goods_name: name }) => name).join('、') : purchase.title

// --- Paying ----------------------------------------------------------------------------------------------

/** Refuses what nobody can have any more: others were quicker, or the buyer has used up what lowers the price. */
export const needAvailable = (shop: Shop, purchase: Order | Sale, time = now()) => {
  const isLate = isOrder(purchase) && time > purchase.created + TIME_TO_PAY
  if (purchase.closed || isLate) throw new Refusal('订单已关闭')
  const { points_money, coupon } = purchase
  if (cents(points_money) > (buyerOf(shop, purchase)?.integral ?? 0))
    throw new Refusal('积分不足，请取消订单后重新下单')
  if (coupon && isTaken(shop, coupon, purchase)) throw new Refusal('优惠券已使用')
  if (!isOrder(purchase)) return
  if (purchase.booked && time > endOf(purchase)) throw new Refusal('预订的日期已过，请重新下单')
  if (isSpent(shop, purchase)) throw new Refusal('这个砍价已经用过了')
  const fault = stockFault(shop, purchase.lines, isInGroup(purchase))
  if (fault) throw new Refusal(fault)
}

/** Numbers and passwords, and what is credited to a phone. */
export const CREDITED = 4

/** A membership that was ticked along stands in the operator's books, like one that is bought alone. */
const sellCard = (shop: Shop, { user_id, card_price, paid, pay_type }: Order) => {
  if (card_price)
    createSale(shop, { user_id, price: cents(card_price), title: '开通会员卡', bus_id: 0, paid, pay_type })
}

/** Each merchant of a paid cart has an order of his own. */
const openOrders = (shop: Shop, paid: Order) => {
  for (const order of splitByMerchant(shop, paid)) {
    if (order.express_type === CREDITED) order.received = order.paid
    if (order.express_type === 3 && !order.table) order.codes = codesFor(shop, order.lines)
    for (const line of order.lines) takeStock(shop, line, piecesIn(line))
    settleCommission(shop, order)
    for (const listener of shop.onPaid) listener(order)
  }
}

/**
 * The buyer's money is there. It goes back at once, and the reason is answered, when he has paid already, has called the
 * purchase off, or can't have it any more.
 */
export const pay = (shop: Shop, purchase: Order | Sale, method: string, time?: number) => {
  const [buyer, price, title] = [buyerOf(shop, purchase), cents(purchase.pay_price), titleOf(purchase)]
  const move = (amount: number, explain: string) =>
    buyer && price && moveMoney(shop, buyer, method, amount, explain)
  move(-price, title)
  if (purchase.paid) {
    move(price, `重复支付，退款：${title}`)
    return '订单已支付，请勿重复支付'
  }
  try {
    needAvailable(shop, purchase, time)
    if (!isOrder(purchase)) purchase.deliver(purchase)
  } catch (fault) {
    if (!(fault instanceof Refusal)) throw fault
    Object.assign(purchase, { paid: now(), pay_type: method, closed: true })
    purchase.returned = keptOf(purchase)
    move(price, `${fault.message}，退款：${title}`)
    return fault.message
  }
  purchase.paid = now()
  purchase.pay_type = method
  const points = cents(purchase.points_money)
  if (buyer && points) changePoints(shop, buyer, -points, `积分抵扣：${title}`)
  if (isOrder(purchase)) {
    sellCard(shop, purchase)
    openOrders(shop, purchase)
  } else settleCommission(shop, purchase)
  return undefined
}

/** Nobody has paid, and nobody will. */
export const callOff = (purchase: Purchase) => {
  if (!purchase.paid) purchase.closed = true
}

// --- Handing over ----------------------------------------------------------------------------------------

/** Paid, and not over; who buys with others waits for them. */
export const isUnderWay = (shop: Shop, order: Order) => {
  const group = groupOf(shop, order)
  return order.paid > 0 && !order.closed && !order.received && (!group || groupState(group) === 'complete')
}

/** Leaves the house, unless its buyer wants his money back. */
export const sendOff = (shop: Shop, order: Order) => {
  if (!isUnderWay(shop, order) || order.shipped || isHeld(order)) return false
  order.shipped = now()
  return true
}

/** Over once each code was used or given back. */
const endWithCodes = (shop: Shop, order: Order, time: number) => {
  const has = (state: Code['check_status']) => order.codes.some((code) => code.check_status === state)
  if (has(0) || !has(1)) return
  order.received ||= time
  callOffComing(shop, order)
}

/** The free pieces are used last: else whoever uses one first would have the money for all others back. */
const keepFreeOnes = ({ codes }: Order, used: Code[]) => {
  for (const free of used.filter(({ is_give }) => is_give)) {
    const paid = codes.find(
      (one) => one.line === free.line && !one.is_give && isUsable(one) && !used.includes(one),
    )
    if (!paid) continue
    const { worth } = paid
    Object.assign(paid, { is_give: 1, worth: 0 })
    Object.assign(free, { is_give: undefined, worth })
  }
}

interface Handing {
  /** All that can be used when left out. */
  codes?: Code[]
  /** Missing when the buyer does it himself. */
  by?: Handover
  time?: number
}

const canBeTaken = (order: Order) => {
  if (isSent(order)) return order.shipped > 0
  return !isHeld(order) && (order.express_type !== BY_LEADER || order.shipped > 0)
}

/** Whether the buyer has got it now: only what is paid, not over, and not in after-sales. */
export const handOver = (
  shop: Shop,
  order: Order,
  { codes = order.codes.filter(isUsable), by, time = now() }: Handing = {},
) => {
  if (!isUnderWay(shop, order)) return false
  if (order.codes.length) {
    const isInTime = time >= beginOf(order) && time <= endOf(order)
    if (!codes.length || !codes.every(isUsable) || !isInTime) return false
    keepFreeOnes(order, codes)
    for (const code of codes) Object.assign(code, { check_status: 1, check_time: time, by })
    endWithCodes(shop, order, time)
    return true
  }
  if (!canBeTaken(order)) return false
  order.received = time
  order.by = by
  return true
}

// --- Giving back -----------------------------------------------------------------------------------------

interface Part {
  line?: OrderLine
  codes?: Code[]
  /** In cents, what was agreed on. */
  amount?: number
  /** The goods have come back too. */
  isBack?: boolean
}

const piecesOf = (order: Order, line: OrderLine) => Math.round(piecesIn(line) * keptPart(order, line))

const markBack = (order: Order, lines: OrderLine[], codes: Code[]) => {
  for (const code of codes) Object.assign(code, { check_status: 2, is_refund: 0 })
  for (const line of lines)
    line.refund = { status: codesOfLine(order, line).some(({ check_status: state }) => state !== 2) ? 2 : 3 }
}

/** Points that have paid for it come back, and those that it has brought go. */
const settlePoints = (shop: Shop, order: Order, before: number, back: number) => {
  const buyer = buyerOf(shop, order)
  const { points_money, points = 0, closed } = order
  const rest = closed ? 0 : keptOf(order)
  const weights = before + back + rest ? [before, back, rest] : [0, closed ? 1 : 0, closed ? 0 : 1]
  const [, spent] = partsOf(cents(points_money), weights)
  const [brought] = partsOf(points, [back, rest])
  order.points = points - brought
  const change = Math.max(spent - brought, -(buyer?.integral ?? 0))
  if (buyer && change) changePoints(shop, buyer, change, `退款：${titleOf(order)}`)
}

/** `wanted` cents go back where they came from, but no more than is still kept. */
const sendBack = (shop: Shop, purchase: Order | Sale, wanted: number, explain: string) => {
  const [buyer, amount] = [buyerOf(shop, purchase), Math.min(wanted, keptOf(purchase))]
  purchase.returned = (purchase.returned ?? 0) + amount
  if (buyer && amount) moveMoney(shop, buyer, purchase.pay_type, amount, explain)
  settleCommission(shop, purchase)
  return amount
}

const returnPart = (shop: Shop, order: Order, explain: string, part?: Part) => {
  const { line, codes = order.codes.filter(({ check_status: state }) => state === 0), isBack } = part ?? {}
  const lines = line ? [line] : order.lines
  const isUsed = order.codes.some(({ check_status: state }) => state === 1)
  const wanted = part?.amount ?? (isUsed ? paidFor(order, codes) : Infinity)
  const pieces = lines.map((one) => piecesOf(order, one))
  markBack(order, lines, codes)
  const hasLeft = !order.codes.length && (order.shipped || order.received) > 0 && !isBack
  for (const [place, one] of lines.entries()) {
    const gone = pieces[place] - piecesOf(order, one)
    if (gone && !hasLeft) takeStock(shop, one, -gone)
  }
  order.closed = order.lines.every((one) => !keptPart(order, one))
  endOvertaken(shop, order)
  endWithCodes(shop, order, now())
  const before = order.returned ?? 0
  const amount = sendBack(shop, order, wanted, explain)
  settlePoints(shop, order, before, amount)
  if (!order.closed) return
  for (const listener of shop.onReturned) listener(order)
}

/**
 * A part of an order goes back, or all that its buyer hasn't used: the money, goods that never left onto their shelf, and
 * what others have earned by it. With the last part all of it is undone.
 */
export const giveBack = (shop: Shop, purchase: Order | Sale, explain: string, part?: Part) => {
  if (!purchase.paid || purchase.closed) return
  if (isOrder(purchase)) returnPart(shop, purchase, explain, part)
  else sendBack(shop, purchase, part?.amount ?? Infinity, explain)
}
