import { DAY, dayOf } from '../clock.ts'
import type { Shop } from '../shop.ts'
import { codesAt } from './giftCodes.ts'
import {
  keptOf,
  keptPart,
  paidFor,
  piecesIn,
  type Code,
  type Handover,
  type Order,
  type OrderLine,
} from './orders.ts'

/** Something that a merchant has given a buyer: against codes, or because he came to fetch it. */
export interface Use {
  order: Order
  line: OrderLine
  /** Unix seconds. */
  time: number
  count: number
  store_id: number
  /** In cents, the part of the order's price. */
  money: number
  by?: Handover
}

/** Codes of a line that were used together count as one use. */
const byCode = (order: Order, busId: number) => {
  const uses = new Map<string, Code[]>()
  for (const code of codesAt(order, busId)) {
    const key = `${code.check_time} ${code.line ?? 0}`
    if (code.check_status === 1) uses.set(key, [...(uses.get(key) ?? []), code])
  }
  return [...uses.values()].map((codes) => {
    const [{ check_time: time, by, line = 0 }] = codes
    return { time, by, line: order.lines[line], count: codes.length, money: paidFor(order, codes) }
  })
}

/** Named after the first goods that its buyer has taken along. */
const fetched = (order: Order, busId: number) => {
  const { express_type, received: time, lines, by } = order
  const kept = lines.filter((one) => keptPart(order, one) > 0)
  const [line] = kept
  const count = kept.reduce((sum, one) => sum + piecesIn(one), 0)
  return express_type === 2 && time && line?.bus_id === busId
    ? [{ time, by, line, count, money: keptOf(order) }]
    : []
}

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
