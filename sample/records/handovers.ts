import { DAY, dayOf } from '../clock.ts'
import { cents } from '../prices.ts'
import type { Shop } from '../shop.ts'
import { codesAt } from './giftCodes.ts'
import { paidFor, type Code, type Handover, type Order } from './orders.ts'

/** Something that a merchant has given a buyer: against codes, or because he came to fetch it. */
export interface Use {
  order: Order
  /** Unix seconds. */
  time: number
  count: number
  store_id: number
  /** In cents, the part of the order's price. */
  money: number
  by?: Handover
}

/** Codes of an order that were used together count as one use. */
const byCode = (order: Order, busId: number) => {
  const uses = new Map<number, Code[]>()
  for (const code of codesAt(order, busId)) {
    const { check_status: state, check_time: time } = code
    if (state === 1) uses.set(time, [...(uses.get(time) ?? []), code])
  }
  return [...uses].map(([time, codes]) => ({
    time,
    count: codes.length,
    by: codes[0].by,
    money: paidFor(order, codes),
  }))
}

const fetched = ({ express_type, received: time, lines, by, pay_price }: Order, busId: number) =>
  express_type === 2 && time && lines[0].bus_id === busId
    ? [{ time, by, count: lines[0].count, money: cents(pay_price) }]
    : []

/** The newest first. */
export const handovers = ({ orders, businesses }: Shop, busId: number, kind: 'codes' | 'pickUps'): Use[] => {
  const main = businesses.find(({ id }) => id === busId)?.store[0]
  return orders
    .flatMap((order) =>
      (kind === 'codes' ? byCode : fetched)(order, busId).map((use) => ({
        ...use,
        order,
        store_id: use.by?.store_id || (order.store?.id ?? main?.id ?? 0),
      })),
    )
    .sort((one, other) => other.time - one.time)
}

/** "today", "yesterday", "week", two moments, or "all". */
export const isIn = (time: number, wanted = 'all') => {
  const today = dayOf()
  if (wanted === 'today') return time >= today
  if (wanted === 'yesterday') return time >= today - DAY && time < today
  if (wanted === 'week') return time >= today - 6 * DAY
  const [from, to] = wanted.split(',').map(Number)
  return wanted === 'all' || (time >= from && time <= to)
}
