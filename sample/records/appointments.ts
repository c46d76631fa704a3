import { kindOf } from '../../src/components/goods/kinds.ts'
import { DAY, dayOf, dayText, HOUR, now, startOf } from '../clock.ts'
import { picture } from '../pictures.ts'
import { themeMemory } from '../theme.ts'
import type { Shop } from '../shop.ts'
import type { Store } from './businesses.ts'
import { findListing, type Goods, type Listing } from './goods.ts'
import { nightsOf } from './hotels.ts'
import { codesOfLine, isExpired, keptCount, type Code, type Order } from './orders.ts'
import { pastOrder } from './pastOrder.ts'

/** Somebody would like to come on a day. */
export interface Appointment {
  apply_id: number
  bus_id: number
  /** Of the customer. */
  nickName: string
  order_no: string
  /** 1 approved, 2 nobody has decided, 3 refused. */
  audit_status: number
  goods: { goods_name: string; goods_price: string; image: string; goods_attr?: string }
  store: Store[]
  /** Unix seconds, 0 for no day. */
  reserve_time: number
  remark: string
  refuse_cause: string
  /** Missing only in tests, which begin with guests but without the past. */
  order_id?: number
  /** When it was made, in Unix seconds. */
  asked?: number
}

/** What guests of the coffee house choose a day for. */
export const CAFE_GOODS = [
  { goods_id: 145, goods_name: '手冲咖啡体验课 90 分钟', goods_price: '128.00', motifs: ['☕🫘'] },
  { goods_id: 146, goods_name: '靠窗座位双人下午茶', goods_price: '168.00', motifs: ['🍰☕🍪'] },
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
  CUSTOMERS.map(([nickName, remark], index): Appointment => {
    const { goods_name, goods_price, motifs } = CAFE_GOODS[index % CAFE_GOODS.length]
    return {
      apply_id: 601 + index,
      bus_id: cafe.id,
      nickName,
      remark,
      refuse_cause: '',
      order_no: '',
      audit_status: index < 4 ? 2 : index - 3,
      goods: { goods_name, goods_price, image: picture(motifs[0]) },
      store: [cafe.store[index % 2]],
      reserve_time: index === 3 ? 0 : dayOf() + (index + 1) * DAY,
    }
  }),
)

/** What these guests have bought. */
export const bookGuests = (shop: Shop) => {
  for (const [place, visit] of appointments(shop).entries()) {
    const { goods_id } = CAFE_GOODS[place % CAFE_GOODS.length]
    const order = pastOrder(shop, [[goods_id, 1]], {
      express_type: 3,
      paid: now() - DAY - place * HOUR,
      buyer: { name: visit.nickName, phone: `1390000002${1 + place}` },
      store: visit.store[0],
    })
    shop.orders.push(order)
    Object.assign(visit, { order_id: order.order_id, order_no: order.order_no })
  }
}

export const appointmentOf = (shop: Shop, order: Order) =>
  appointments(shop).find(({ order_id: id }) => id === order.order_id)

export const DAY_FULL = '这一天已经约满，请选择其他日期'
const PLACES = 6

/** How many can still come to this merchant on that day: whoever is about to pay has his place. */
export const placesAt = (shop: Shop, { bus_id: merchant }: Goods, day: number) => {
  if (day <= dayOf() || Math.floor(day / DAY) % 7 === 3) return 0
  const taken = appointments(shop).filter(
    ({ order_id, bus_id, reserve_time, audit_status: state }) =>
      order_id && bus_id === Number(merchant) && reserve_time === day && state !== 3,
  )
  const waiting = shop.orders.filter(
    ({ paid, closed, lines: [line], asked }) =>
      !paid &&
      !closed &&
      line.bus_id === Number(merchant) &&
      dayWanted(findListing({ shop }, line.goods_id), asked) === day,
  )
  return Math.max(0, PLACES - taken.length - waiting.length)
}

/** When whoever buys these goods wants to come, if he has to say so at once. */
export const dayWanted = ({ goods }: Listing, { time }: Record<string, string>) =>
  time && Number(goods.is_pre_shopping) === 1 ? startOf(dayText(Number(time) / 1000)) : undefined

/** How many nights a stay has been paid for; on whatever days the guest comes, they remain as many. */
export const lengthOf = ({ lines: [line], asked }: Order) =>
  kindOf(line).isStay ? (nightsOf(asked)?.count ?? 1) : 0

let nextId = 8001

interface Wish {
  day: number
  store: Store
  remark?: string
}

/** Takes the place of the order's earlier visit, such as one that was refused. */
export const appoint = (shop: Shop, order: Order, { day, store, remark = '' }: Wish) => {
  callOffVisit(shop, order)
  const { order_id, order_no, buyer, lines } = order
  const [{ goods_name, price, image, bus_id, goods_attr }] = lines
  const nights = lengthOf(order)
  const to = dayText(day + nights * DAY)
  if (nights) order.booked = { from: dayText(day), to, name: buyer.name }
  appointments(shop).unshift({
    apply_id: nextId++,
    order_id,
    order_no,
    bus_id,
    nickName: buyer.name,
    audit_status: 2,
    remark,
    refuse_cause: '',
    store: [store],
    goods: {
      goods_name,
      goods_price: price,
      image: image[0]?.file_path,
      goods_attr: nights ? `${nights} 晚，${to} 离店` : goods_attr,
    },
    reserve_time: day,
    asked: now(),
  })
}

/** Nobody holds the day any more; the guest may choose another one. */
export const callOffVisit = (shop: Shop, order: Order) => {
  const visit = appointmentOf(shop, order)
  if (!visit) return
  const rows = appointments(shop)
  rows.splice(rows.indexOf(visit), 1)
  order.booked = undefined
}

/** Whoever has used all that is left of his order, or has his money back, doesn't come any more. */
export const callOffComing = (shop: Shop, order: Order) => {
  const visit = appointmentOf(shop, order)
  if (visit && visit.reserve_time > now()) callOffVisit(shop, order)
}

/** Not those who have come before that day, or have their money back. */
export const guestsOf = (order: Order, { reserve_time: day }: Appointment) => {
  const [line] = order.lines
  const isEarlier = ({ check_status: state, check_time: time }: Code) => state === 1 && time < day
  return keptCount(order, line) - codesOfLine(order, line).filter(isEarlier).length
}

/** The merchant can have the guest on that day, or can't. */
export const decide = (shop: Shop, visit: Appointment, audit_status: number, refuse_cause = '') => {
  Object.assign(visit, { audit_status, refuse_cause })
  const order = shop.orders.find(({ order_id: id }) => id === visit.order_id)
  if (order && audit_status === 3) order.booked = undefined
}

/** Its day is over. */
export const isPast = ({ reserve_time: day }: Appointment) => day > 0 && day < dayOf()

/**
 * Nobody expects the guest on a coming day, so he may choose one: also if he has missed his last. After a refusal the app offers
 * that beside the reason. Stays only begin on their day.
 */
export const lacksDay = (shop: Shop, order: Order) => {
  const visit = appointmentOf(shop, order)
  return !order.booked && !isExpired(order) && (!visit || (visit.audit_status === 1 && isPast(visit)))
}

/** Paid, and not over. */
export const canBeVisited = ({ paid, received, closed }: Order) => paid > 0 && !received && !closed

/** What an order offers about its day. */
export const appointmentButtons = (shop: Shop, order: Order) => {
  const goods = shop.goods.find((one) => one.goods.goods_id === order.lines[0]?.goods_id)?.goods
  const isMade = Boolean(appointmentOf(shop, order))
  const isOpen = lacksDay(shop, order) && Number(goods?.is_reservation) === 1
  const shows = (isShown: boolean) => (canBeVisited(order) && isShown ? 1 : 0)
  return [
    { event: 'appointment', text: '去预约', value: shows(isOpen) },
    { event: 'appointmentIfno', text: '查看预约', value: shows(isMade) },
  ]
}
