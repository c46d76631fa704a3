import { dateFormat } from '@/common/dates'
import type { Numeric } from '@/common/records'
import { formatTime } from '@/common/util'
import { cameAsNull, isMissing, isSame, isZero, toNumber } from '@/common/values'
import type { GiftBusiness, Order, OrderCode } from '@/components/order/api'
import { sumOf } from '@/components/order/goodsSum'
import { codeText, isUsable, orderState, returnText } from '@/components/order/parts'
import { goodsSpecs, isEndless, sortCodes, statusOf } from '@/components/order/states'

/** What the counter page shows of an order. */

export const isPickUp = ({ express_type: kind }: Order) => isSame(kind, 2) || isSame(kind, 5)

export const hasOwnImages = (order: Order) => isSame(order.vercode_model ?? 1, 2)

/** Codes that were given back before anybody used them don't show. */
export const shownCodes = (order: Order): OrderCode[] => {
  const codes = order.vercode ?? []
  const sorted = hasOwnImages(order) ? sortCodes(codes) : codes
  return sorted.filter((code) => !(isZero(code, 'check_status') && isSame(code.is_refund, 30)))
}

/** The code whose picture is asked for first; empty where one picture is for the whole order. */
export const pictureCode = (order: Order, place: number) => {
  if (!hasOwnImages(order)) return ''
  const { vercode = [], express_type: kind } = order
  if (!isPickUp(order)) return shownCodes(order)[place]?.code ?? ''
  return (isSame(kind, 2) ? vercode : sortCodes(vercode))[0]?.code ?? ''
}

export const countUsable = ({ vercode = [] }: Order) => vercode.filter(isUsable).length

/** The page opens at the first code that can still be used. */
export const firstPlace = (order: Order) => Math.max(0, shownCodes(order).findIndex(isUsable))

export const isDone = (order: Order, code: OrderCode | undefined) =>
  isPickUp(order) ? statusOf(order.delivery_status) === 20 : !isZero(code, 'check_status')

const stampOf = (order: Order, code: OrderCode | undefined) => {
  const name = isPickUp(order) ? 'self' : isSame(code?.check_status, 1) ? 'checked' : 'refund'
  return `static/images/order/${name}.png`
}

export interface Slide {
  picture: string
  /** A picture over a code that has been used or given back. */
  stamp: string
  isGift: boolean
}

export const slideOf = (order: Order, code: OrderCode | undefined, picture = ''): Slide => {
  const isOver = isDone(order, code)
  return { picture, stamp: isOver ? stampOf(order, code) : '', isGift: !isOver && isSame(code?.is_give, 1) }
}

/** Gift codes are used at the merchant that gave them. */
export const giftMerchant = (order: Order, code: OrderCode | undefined): GiftBusiness | undefined =>
  order.gift_business?.find(({ id }) => isSame(id, code?.bus_ids?.[0]))

const moment = (stamp: Numeric | undefined) =>
  toNumber(stamp) ? formatTime(stamp as Numeric, 'info', '-') : '--'

const usedBy = ({ record }: Partial<OrderCode>) => {
  if (!record) return '--'
  return cameAsNull(record, 'user') ? '管理员操作' : (record.user?.name ?? record.name ?? '--')
}

type Fact = [label: string, value: string]

/** Some requests bring a stamp, others a text. */
const orderedAt = (order: Order) => {
  const { create_time, createtime, store } = order
  const created = (isPickUp(order) && store?.create_time) || create_time || createtime
  return dateFormat(created, { fallback: String(created || '--') })
}

const pickUpFacts = (order: Order): Fact[] => {
  const { store, bind_reg: leader } = order
  const isLeader = isSame(order.express_type, 5)
  const isWaiting = statusOf(order.delivery_status) === 10
  const spec = goodsSpecs(order)
  return [
    ['提货状态:', returnText(orderState(order)) || (isWaiting ? '待提货' : '已收货')],
    ['下单时间:', orderedAt(order)],
    ['提货时间:', moment(store?.check_time)],
    ...(spec ? [['自提规格:', spec] as Fact] : []),
    ...(isLeader
      ? ([
          ['我的团长:', leader?.name ?? ''],
          ['团长电话:', leader?.phone ?? ''],
          ['自提地址:', leader?.community ?? ''],
        ] as Fact[])
      : [['自提店铺:', (Array.isArray(store?.detail) ? '' : store?.detail?.name) ?? ''] as Fact]),
  ]
}

const codeFacts = (order: Order, code: Partial<OrderCode>, platform: string): Fact[] => {
  const specs = goodsSpecs(order)
  return [
    ['平台名称:', platform],
    ['订单编号:', order.order_no ?? ''],
    ['下单时间:', orderedAt(order)],
    ['数量:', String(order.goods.length ? (sumOf(order.goods).total_num ?? '') : '')],
    ...(order.reserve_date ? [['预约日期:', order.reserve_date] as Fact] : []),
    ['过期时间:', isEndless(code) ? '永久有效' : moment(code.end_time)],
    ...(specs ? [['核销规格:', specs] as Fact] : []),
    ...(code.gift_title ? [['礼包名称:', code.gift_title] as Fact] : []),
    ['核销状态:', isMissing(code.check_status) ? '已退款' : codeText(code)],
    ['核销时间:', moment(code.check_time)],
    ['核销人员:', usedBy(code)],
  ]
}

/** `code` is missing if all codes were given back. Other kinds of orders show no facts. */
export const orderFacts = (order: Order, code: OrderCode | undefined, platform: string): Fact[] => {
  if (isPickUp(order)) return pickUpFacts(order)
  return isSame(order.express_type, 3) ? codeFacts(order, code ?? {}, platform) : []
}
