import { DAY, dayOf, dayText, now } from '../clock.ts'
import { picture } from '../pictures.ts'
import { themeMemory } from '../theme.ts'
import type { Shop } from '../shop.ts'
import type { Store } from './businesses.ts'
import type { Order } from './orders.ts'

/** Somebody would like to come on a day. */
export interface Appointment {
  apply_id: number
  bus_id: number
  /** Of the customer. */
  nickName: string
  order_no: string
  /** 1 approved, 2 nobody has decided, 3 refused. */
  audit_status: number
  goods: { goods_name: string; goods_price: string; image: string }
  store: Store[]
  /** Unix seconds, 0 for no day. */
  reserve_time: number
  remark: string
  refuse_cause: string
  /** Of those that were made in the app. */
  order_id?: number
}

const GOODS = [
  { goods_name: '手冲咖啡体验课 90 分钟', goods_price: '128.00', image: picture('☕🫘') },
  { goods_name: '靠窗座位双人下午茶', goods_price: '168.00', image: picture('🍰☕🍪') },
]

const CUSTOMERS = [
  ['顾西洲', '两个人，想坐靠窗的位置'],
  ['沈一禾', ''],
  ['欧阳明月', '带一个三岁的孩子，需要儿童椅'],
  ['陈默', ''],
  ['Anna Li', '可能晚到十分钟'],
  ['周周', ''],
]

export const appointments = themeMemory(({ businesses: [, cafe] }) =>
  CUSTOMERS.map(([nickName, remark], index): Appointment => ({
    apply_id: 601 + index,
    bus_id: cafe.id,
    nickName,
    remark,
    refuse_cause: '',
    order_no: `${dayText(now() - DAY).replaceAll('-', '')}${String(5201 + index * 37).padStart(8, '0')}`,
    audit_status: index < 4 ? 2 : index - 3,
    goods: GOODS[index % GOODS.length],
    store: [cafe.store[index % 2]],
    reserve_time: index === 3 ? 0 : dayOf() + (index + 1) * DAY,
  })),
)

export const appointmentOf = (shop: Shop, order: Order) =>
  appointments(shop).find(({ order_id: id }) => id === order.order_id)

/** Bought first, and the day chosen later. */
const isOpen = (shop: Shop, { lines: [line] }: Order) => {
  const goods = shop.goods.find((one) => one.goods.goods_id === line?.goods_id)?.goods
  return Number(goods?.is_reservation) === 1 && Number(goods?.is_pre_shopping) === 2
}

/** What an order offers about its day. */
export const appointmentButtons = (shop: Shop, order: Order) => {
  const isUsable = order.paid > 0 && !order.received && !order.closed
  const isMade = Boolean(appointmentOf(shop, order))
  return [
    { event: 'appointment', text: '去预约', value: isUsable && !isMade && isOpen(shop, order) ? 1 : 0 },
    { event: 'appointmentIfno', text: '查看预约', value: isUsable && isMade ? 1 : 0 },
  ]
}
