import { dayText, MINUTE, now } from '../clock.ts'
import type { Shop } from '../shop.ts'
import { needUser, Refusal, themeMemory, type Call } from '../theme.ts'
import { ordersAt } from './communityOrders.ts'
import { leaders, type Leader } from './leaders.ts'
import { isReviewed } from './operator.ts'
import { keptLines, type Order, type OrderLine } from './orders.ts'
import type { User } from './user.ts'

/** How long goods take to the leader. */
const WAY = MINUTE

interface Application {
  user_id: number
  /** 1 approved, 3 under review, 4 rejected. */
  status: number
  reason: string
  at: number
  form: Record<string, string>
}

/** What group leaders apply for and do. */
export const leaderDesk = themeMemory(() => ({
  /** The newest first. */
  applications: [] as Application[],
  /** Goods of orders that have arrived at the leader's: "5012 3001". */
  arrived: new Set<string>(),
  /** Buyers who were told to fetch their goods, each time anew. */
  reminded: [] as { order: Order; at: number }[],
}))

export const leadOf = ({ shop, user }: Pick<Call, 'shop' | 'user'>) =>
  leaders(shop).all.find(({ user_id }) => user_id !== undefined && user_id === user?.user_id)

/**
 * Makes a point for the neighbours where somebody lives; whoever applies again changes his own. They read his name and
 * phone number as he has given them.
 */
export const appointLeader = (
  shop: Shop,
  user: User,
  title: string,
  detail: string,
  { name = user.nickName, phone = user.mobile }: Partial<Leader> = {},
): Leader => {
  const shown = { name, phone, title, detail }
  const known = leadOf({ shop, user })
  if (known) return Object.assign(known, shown)
  const { all } = leaders(shop)
  const { user_id, avatarUrl } = user
  const place = { lat: 30.2731 + all.length * 0.002, lng: 120.1262 }
  const own = { reg_id: 9 + all.length, user_id, avatarUrl, ...place, ...shown }
  all.push(own)
  return own
}

export const needLead = (call: Call) => {
  needUser(call)
  const own = leadOf(call)
  if (!own) throw new Refusal('您还不是团长')
  return own
}

export const paidAt = (shop: Shop, { reg_id }: Leader) =>
  ordersAt(shop, reg_id).filter(({ paid, closed }) => paid && !closed)

/** Somebody's newest application, after the operator has had his time for it. */
export const reviewed = (call: Call) => {
  const user = needUser(call)
  const own = leaderDesk(call.shop).applications.find(({ user_id }) => user_id === user.user_id)
  if (own?.status === 3 && isReviewed(own.at)) {
    const { user_name: name, phone, community, detail } = own.form
    const isExact = /\d/.test(detail)
    own.status = isExact ? 1 : 4
    if (isExact) appointLeader(call.shop, user, community, detail, { name, phone })
    else own.reason = '详细地址请写到门牌号'
  }
  return own
}

const keyOf = ({ order_id }: Order, { goods_id }: OrderLine) => `${order_id} ${goods_id}`
export const countOf = (lines: { count?: number }[]) =>
  lines.reduce((total, { count = 1 }) => total + count, 0)
export const rowOf = (line: OrderLine) => ({
  goods_id: line.goods_id,
  goods_name: line.goods_name,
  total_num: line.count,
  goods_img: line.image[0]?.file_path ?? '',
})

/** Orders by the day of their payment, the newest first; `stock_time` asks for one day. */
export const daysOf = (call: Call) => {
  const { stock_time: time } = call.params
  const asked = Number(time) ? dayText(Number(time) / 1000) : time
  const days = new Map<string, Order[]>()
  for (const order of paidAt(call.shop, needLead(call))) {
    const day = dayText(order.paid)
    if (!asked || day === asked) days.set(day, [...(days.get(day) ?? []), order])
  }
  return [...days].sort(([one], [other]) => other.localeCompare(one))
}

/** 1 on its way, 2 there, 3 confirmed by the leader. */
const stateOf = (shop: Shop, order: Order, line: OrderLine) => {
  if (order.shipped || leaderDesk(shop).arrived.has(keyOf(order, line))) return 3
  return now() > order.paid + WAY ? 2 : 1
}

export const stockOf = (shop: Shop, orders: Order[]) => {
  const goods = new Map<number, { line: OrderLine; count: number; states: number[] }>()
  for (const order of orders)
    for (const line of keptLines(order)) {
      const row = goods.get(line.goods_id) ?? { line, count: 0, states: [] }
      row.count += line.count
      row.states.push(stateOf(shop, order, line))
      goods.set(line.goods_id, row)
    }
  return [...goods.values()].map(({ line, count, states }) => {
    const status = states.includes(2) ? 2 : Math.min(...states)
    return { ...rowOf(line), total_num: count, status, reg_yes: status === 3 ? 1 : 2 }
  })
}

export const confirmArrival = (shop: Shop, orders: Order[], goodsIds: string[]) => {
  for (const order of orders)
    for (const line of order.lines) {
      const isTicked = goodsIds.includes(String(line.goods_id))
      if (isTicked && stateOf(shop, order, line) === 2) leaderDesk(shop).arrived.add(keyOf(order, line))
    }
  completeOrders(shop)
}

/** Whatever has arrived can be handed over once nothing is missing; what went back to its buyer isn't waited for. */
export const completeOrders = (shop: Shop) => {
  const { arrived } = leaderDesk(shop)
  const isThere = (order: Order) => keptLines(order).every((line) => arrived.has(keyOf(order, line)))
  for (const order of shop.orders)
    if (order.leader && order.paid && !order.closed && !order.shipped && isThere(order)) order.shipped = now()
}
