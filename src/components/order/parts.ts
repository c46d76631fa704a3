import type { Numeric } from '@/common/records'
import { isMissing, isSame, toNumber } from '@/common/values'
import type { Order, OrderCode, OrderGoods } from './api'
import { hasEnoughBuyers, isClosed, isPaid, isReceived, statusOf } from './states'

/**
 * Each goods row and each code of an order stands in one of these states. What is said of several, or of the whole order,
 * follows from them.
 */
export type PartState = 'open' | 'used' | 'goingBack' | 'givenBack'

/** The state of several parts together: what is under way counts first, and "given back" only if all of them are. */
const together = (states: PartState[]): PartState =>
  (['goingBack', 'open', 'used'] as const).find((state) => states.includes(state)) ?? 'givenBack'

// --- Codes -----------------------------------------------------------------------------------------------

export type CodeRecord = Partial<Pick<OrderCode, 'check_status' | 'is_refund'>>

/** The money may be back before `check_status` says so. */
export const codeState = ({ check_status: status, is_refund: refund }: CodeRecord): PartState => {
  if (toNumber(status) > 1 || toNumber(refund) === 30) return 'givenBack'
  if (toNumber(refund)) return 'goingBack'
  return toNumber(status) ? 'used' : 'open'
}

/** Can still be handed over. */
export const isUsable = (code?: CodeRecord) => Boolean(code) && codeState(code!) === 'open'

const CODE_TEXTS = { open: '未核销', used: '已核销', goingBack: '售后中', givenBack: '已退款' }

/** Whether a code has expired is looked at only with `now`. */
export const codeText = (code: CodeRecord & Pick<OrderCode, 'end_time'>, now = 0) => {
  const state = codeState(code)
  // -1 for one that never ends; some come without any.
  const end = toNumber(code.end_time)
  return state === 'open' && end > 0 && now > end * 1000 ? '已过期' : CODE_TEXTS[state]
}

// --- Goods rows ------------------------------------------------------------------------------------------

type GoodsRecord = Pick<OrderGoods, 'refund' | 'total_num'>

/** Some lists leave out part of this. */
type PartsRecord = Partial<
  Pick<Order, 'is_refund' | 'express_type' | 'delivery_status' | 'receipt_status'>
> & { goods?: GoodsRecord[]; vercode?: CodeRecord[] }

/** What a row's own after-sale says. With `status` 2 it has ended, and the buyer keeps the goods: that says nothing. */
const ownState = ({ refund }: GoodsRecord): PartState | undefined =>
  (({ 1: 'goingBack', 3: 'givenBack' }) as const)[toNumber(refund?.status) as 1 | 3]

/** Some of the order's codes go back. They don't name their goods: the rows' after-sales tell whose codes they are. */
const voucherState = ({ goods = [] }: PartsRecord, row: GoodsRecord, codes: PartState[]) => {
  const all = together(codes)
  if (goods.length < 2 || !goods.some(ownState)) return all
  const own = ownState(row)
  if (own === 'goingBack' && all === own) return own
  const returned = goods.filter((one) => ownState(one) === 'givenBack')
  const pieces = returned.reduce((sum, { total_num: count }) => sum + toNumber(count), 0)
  // If fewer codes have been given back than these rows have pieces, some of the rows have codes left.
  const isWhole = pieces === codes.filter((state) => state === 'givenBack').length
  if (own === 'givenBack' && isWhole) return own
  const kept = codes.filter((state) => state === 'open' || state === 'used')
  return kept.length ? together(kept) : all
}

const hasAfterSale = ({ is_refund: refund }: PartsRecord) => isMissing(refund) || toNumber(refund) === 20

const isHandedOver = (order: PartsRecord) =>
  isSame(order.express_type, 2) ? statusOf(order.delivery_status) !== 10 : isReceived(order)

/** Nothing if the order says only that some of it goes back, but not which goods. */
export const rowState = (order: PartsRecord, row: GoodsRecord): PartState | undefined => {
  const { is_refund: refund, goods = [], vercode = [] } = order
  const codes = isSame(order.express_type, 3) ? vercode.map(codeState) : []
  if (codes.some((state) => state === 'goingBack' || state === 'givenBack'))
    return voucherState(order, row, codes)
  if (toNumber(refund) === 30) return 'givenBack'
  if (codes.length) return together(codes)
  const own = hasAfterSale(order) && ownState(row)
  if (own) return own
  const isUntold = toNumber(refund) === 20 && ![row, ...goods].some((one) => toNumber(one.refund?.status))
  if (isUntold) return undefined
  return isHandedOver(order) ? 'used' : 'open'
}

/** What lists show of an order: the rows that have not been given back, or all of them where none is left. */
export const keptRows = <Row extends GoodsRecord>(order: Omit<PartsRecord, 'goods'> & { goods: Row[] }) => {
  const kept = order.goods.filter((row) => rowState(order, row) !== 'givenBack')
  return kept.length ? kept : order.goods
}

export const orderState = (order: PartsRecord): PartState => {
  const rows = order.goods?.length ? order.goods : [{}]
  return together(rows.map((row) => rowState(order, row) ?? 'goingBack'))
}

/** Nobody gets anything of it, or has it any more. */
export const isUndone = (order: Order) => isClosed(order) || orderState(order) === 'givenBack'

/** Lists may leave out the codes. */
export const hasOpenPart = (order: PartsRecord) =>
  order.vercode?.length ? order.vercode.some(isUsable) : orderState(order) === 'open'

/** Some of the money has gone back, or may do so. */
export const isReduced = (order: PartsRecord) =>
  [...(order.goods ?? []).map((row) => rowState(order, row)), ...(order.vercode ?? []).map(codeState)].some(
    (state) => state === 'goingBack' || state === 'givenBack',
  )

/** In place of card keys that are still to come: whoever has his money back gets none. */
export const keysNotice = (order: Order, keys: unknown[]) =>
  keys.length || isClosed(order) || isReduced(order) ? '' : '卡密正在发放，请稍后查看'

/** For people who pack the goods or hand them over: they have to know what goes back. */
export const returnText = (state?: PartState) =>
  state === 'goingBack' || state === 'givenBack' ? CODE_TEXTS[state] : ''

// --- What can be done about a goods row ------------------------------------------------------------------

/** -1 none, 1 may be applied for, 2 under way, 3 finished. */
export type RefundState = -1 | 1 | 2 | 3

const MARKS: Partial<Record<PartState, RefundState>> = { goingBack: 2, givenBack: 3 }

const markOf = (state?: PartState): RefundState => (state && MARKS[state]) ?? -1

/** For the merchant who packs them. */
export const returnState = (
  order: PartsRecord,
  row: GoodsRecord & Pick<OrderGoods, 'refund_status'>,
): Numeric => row.refund_status ?? markOf(rowState(order, row))

const HOUR = 60 * 60 * 1000
const DAY = 24 * HOUR

/** Parcels until they leave and for some days after they have come, goods to fetch until they are fetched. */
const isInTime = (order: Order, now: number) => {
  const isSent = isSame(order.express_type, 1) || isSame(order.express_type, 6)
  const receipt = statusOf(order.receipt_status)
  if (receipt === 10) return isSent ? statusOf(order.delivery_status) === 10 : isSame(order.express_type, 2)
  const end = toNumber(order.receipt_time) * 1000 + toNumber(order.after_sale_minutes) * DAY
  return receipt === 20 && isSent && toNumber(order.receipt_time) > 0 && now < end
}

const mayApply = (order: Order, { goods = {} }: OrderGoods, now: number) => {
  const { after_sales_detail: rule = {}, validity, validity_starttime: range } = goods
  if (isSame(rule.status, 20)) {
    if (statusOf(order.validity_status) === 1) return false
    const notice = toNumber(rule.alow_day) * DAY + toNumber(rule.alow_house) * HOUR
    if (isSame(validity, 30) && toNumber(range?.[1]) < now + notice) return false
  }
  return isPaid(order) && (!toNumber(order.groups_group_id) || hasEnoughBuyers(order))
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
  const state = rowState(order, row)
  if (view.isMerchant) return markOf(state)
  const allowed = row.goods?.after_sales
  const isVoucher = isSame(order.express_type, 3)
  if (view.isFreeBill || view.isFinal || isSame(allowed, 10)) return -1
  if (isVoucher && !isSame(allowed, 20)) return -1
  if (state !== 'open' && state !== 'used') return markOf(state)
  const hasCodes = Boolean(order.vercode?.length) && state === 'open' && !isReceived(order)
  // Whoever was refused may ask again, however long that has taken.
  const wasRefused = hasAfterSale(order) && isSame(row.refund?.status, 2)
  const isLeft = isVoucher ? hasCodes : wasRefused || isInTime(order, view.now)
  return isLeft && mayApply(order, row, view.now) ? 1 : -1
}
