import type { ImageRecord } from '../../src/common/records.ts'
import { kindOf } from '../../src/components/goods/kinds.ts'
import type { FormField } from '../../src/components/page/form/fields.ts'
import type { Address } from '../../src/pages/subPages/flow/api.ts'
import { DAY, dayText, MINUTE, now, startOf } from '../clock.ts'
import { cents, money, partsOf } from '../prices.ts'
import { needUser, Refusal, type Call } from '../theme.ts'
import type { Shop } from '../shop.ts'
import type { Store } from './businesses.ts'
import type { HeldCoupon } from './coupons.ts'
import type { Table } from './tables.ts'

/** A goods row of an order as the shop keeps it. */
export interface OrderLine {
  goods_id: number
  goods_name: string
  image: ImageRecord[]
  goods_attr: string
  spec_sku_id: string
  bus_id: number
  price: string
  count: number
  /** Pieces that come free with these. */
  free?: number
  transport_type: number
  by_know: string
  after_sales: 10 | 20
  /** 1 an application is open, 2 it has ended and another is possible, 3 the money is back. */
  refund?: { status: 1 | 2 | 3 }
  /** Nothing of it is left. Only what people read says so: `leftOf`. */
  isGone?: boolean
}

/** Who handed something over at which store. */
export interface Handover {
  user_id: number
  store_id: number
}

export interface Code {
  vercode_id: number
  code: string
  /** 0 not yet used, 1 used, 2 refunded. */
  check_status: 0 | 1 | 2
  /** Unix seconds, 0 for never. */
  check_time: number
  /** Which line of its order it stands for; the first when left out. */
  line?: number
  /** 1: the buyer wants its money back. */
  is_refund?: 0 | 1
  by?: Handover
  /** Of a part of a gift package: who gives it, and what it is. */
  bus_ids?: number[]
  gift_title?: string
  /** Its part of the price, in cents. */
  worth?: number
  /** 1: of a piece that came free. */
  is_give?: 1
}

/** Whatever somebody pays for. */
export interface Purchase {
  order_id: number
  user_id: number
  pay_price: string
  pay_type: string
  /** Unix seconds, 0 for never. */
  created: number
  paid: number
  /** Called off, refused, or given back as a whole. */
  closed: boolean
  /** In cents, what has gone back to the buyer. */
  returned?: number
  points_money: string
  /** Points that it has brought him. */
  points?: number
  /** Used for it, also for the orders that were paid together with it; whoever cancels has it back. */
  coupon?: HeldCoupon
}

export interface Order extends Purchase {
  order_no: string
  lines: OrderLine[]
  /** 1 sent, 2 picked up, 3 codes, 5 fetched from a group leader, 6 brought by a courier. */
  express_type: number
  order_type: number
  total_price: string
  express_price: string
  packing_fee: string
  coupon_price: string
  /** What its buyer pays less: as a member, for opening a group, by prepaid cards; what the merchant has changed. */
  member_saving?: string
  founder_saving?: string
  card_saving?: string
  price_cut?: string
  /** Of a membership that was bought with it. */
  card_price?: string
  /** Unix seconds, 0 for never. The courier accepts it, leaves with it, and is there. */
  accepted?: number
  shipped: number
  arrived?: number
  received: number
  codes: Code[]
  address: Address | null
  store: Store | undefined
  /** Where its dishes are eaten, also once the merchant has taken the table away. */
  table?: Table
  /** Days for which it was booked, as texts, and for whom. */
  booked?: { from: string; to?: string; name: string }
  /** Ids of the prepaid cards that have paid for it. */
  cards?: number[]
  parcel?: { company: string; number: string }
  /** Why the merchant didn't want it. */
  refusal?: string
  comment_id?: number
  invoice?: { invoice_id: number; status: number }[]
  /** `reg_id` of the neighbour who collects it. */
  leader?: number
  remark: string
  buyer: { name: string; phone: string }
  /** Who gave the buyer what he fetched himself. */
  by?: Handover
  /** The order of another merchant that was paid together with it. */
  paidWith?: number
  /** What the checkout has sent. */
  asked: Record<string, string>
  /** Answers to the form of the checkout. */
  form?: FormField[]
}

/** So long after they have come goods that were sent can go back. */
export const DAYS_TO_RETURN = 7

export const isSent = ({ express_type: way }: Pick<Order, 'express_type'>) => way === 1 || way === 6

/** What a buyer hasn't confirmed by then has come. */
export const TIME_TO_RECEIVE = 10 * DAY

/** An order that hasn't been paid by then is closed. */
export const TIME_TO_PAY = 15 * MINUTE

let nextId = 5001
let nextCode = 1

const digits = (value: number, length: number) => String(value).padStart(length, '0')

export const createCode = (given: Partial<Code> = {}): Code => {
  const number = nextCode++
  const code = `${digits((number * 7919) % 1_000_000, 6)}${digits((number * 104_729) % 1_000_000, 6)}`
  return { vercode_id: number, code, check_status: 0, check_time: 0, ...given }
}

/** Those that can still be used come first. */
export const sortedCodes = (codes: Code[]) =>
  [...codes].sort((one, other) => one.check_status - other.check_status)

export const createOrder = (given: Partial<Order> = {}): Order => {
  const order_id = nextId++
  const { created = now() } = given
  return {
    order_id,
    order_no: `${dayText(created).replaceAll('-', '')}${digits(order_id, 8)}`,
    user_id: 0,
    lines: [],
    express_type: 1,
    order_type: 1,
    total_price: '0.00',
    express_price: '0.00',
    packing_fee: '0.00',
    coupon_price: '0.00',
    points_money: '0.00',
    pay_price: '0.00',
    pay_type: '',
    created,
    paid: 0,
    shipped: 0,
    received: 0,
    closed: false,
    codes: [],
    address: null,
    store: undefined,
    remark: '',
    buyer: { name: '', phone: '' },
    asked: {},
    ...given,
  }
}

/** How many pieces of these goods the person has ordered, and not given back. */
export const piecesOf = (
  { shop, user }: Pick<Call, 'shop' | 'user'>,
  goodsId: unknown,
  isMeant = (_order: Order) => true,
) =>
  shop.orders
    .filter((order) => order.user_id === user?.user_id && isMeant(order))
    .flatMap(keptLines)
    .filter((line) => line.goods_id === Number(goodsId))
    .reduce((sum, { count }) => sum + count, 0)

/** Pieces that this person may still buy of goods that are limited. */
export const stillAllowed = (
  call: Pick<Call, 'shop' | 'user'>,
  goodsId: unknown,
  most: unknown,
  isMeant?: (order: Order) => boolean,
) => Math.max(0, Number(most) - piecesOf(call, goodsId, isMeant))

/** In cents, before anything is added or taken off. */
export const totalOf = (lines: Pick<OrderLine, 'price' | 'count'>[]) =>
  lines.reduce((sum, { price, count }) => sum + cents(price) * count, 0)

/** In cents, without the membership that was ticked along: the operator sells it, and nobody gives it back. */
const goodsPrice = ({ pay_price, card_price }: Purchase & Pick<Partial<Order>, 'card_price'>) =>
  cents(pay_price) - cents(card_price)

/** What was paid for each line, in cents. */
export const lineShares = (order: Order) =>
  partsOf(
    goodsPrice(order),
    order.lines.map((line) => (line.isGone ? 0 : totalOf([line]))),
  )

/** As people read them: what came free with a line stands below it. */
export const rowsOf = (order: Order) => {
  const shares = lineShares(order)
  return order.lines.flatMap((line, place) => {
    const { count, price, free } = line
    const bought = { line, count, price, paid: shares[place], is_give: 0 }
    return free ? [bought, { line, count: free, price: '0.00', paid: 0, is_give: 1 }] : [bought]
  })
}

/** How many leave the shelf. */
export const piecesIn = ({ count, free = 0 }: OrderLine) => count + free

/** What was paid for these of its codes, in cents. */
export const paidFor = (order: Order, chosen: Code[]) =>
  partsOf(
    goodsPrice(order),
    order.codes.map(({ worth = 1 }) => worth),
  ).reduce((sum, part, place) => sum + (chosen.includes(order.codes[place]) ? part : 0), 0)

/** In cents, what has been paid for the goods and not been given back. */
export const keptOf = (purchase: Purchase) =>
  purchase.paid ? goodsPrice(purchase) - (purchase.returned ?? 0) : 0

/** Somebody wants goods of it back on which nobody has decided yet, or which are still on their way. */
export const isHeld = ({ lines }: Order) => lines.some(({ refund }) => refund?.status === 1)

export const codesOfLine = ({ codes, lines }: Order, line: OrderLine) =>
  codes.filter(({ line: place = 0 }) => lines[place] === line)

/** Not while its buyer asks for his money back. */
export const isUsable = ({ check_status: state, is_refund: asked }: Code) => state === 0 && !asked

/** How much of a line has not been given back: 1 all of it. */
export const keptPart = (order: Order, line: OrderLine) => {
  if (order.closed) return 0
  const codes = codesOfLine(order, line)
  if (codes.length) return codes.filter(({ check_status: state }) => state !== 2).length / codes.length
  return line.refund?.status === 3 ? 0 : 1
}

/** Pieces of a line that have not been given back. */
export const keptCount = (order: Order, line: OrderLine) => Math.round(line.count * keptPart(order, line))

/** What is added to the price of the goods, or taken off. */
const CHANGES = {
  express_price: 1,
  packing_fee: 1,
  points_money: -1,
  coupon_price: -1,
  member_saving: -1,
  founder_saving: -1,
  card_saving: -1,
  price_cut: -1,
}

/**
 * As buyer and merchant read it: without the pieces and the money that have gone back. Goods of which nothing is left stand
 * there, marked, like an order that is over.
 */
export const leftOf = (order: Order): Order => {
  if (!order.returned || order.closed) return order
  const own = { ...order }
  const left = keptOf(order)
  let total = left
  for (const [key, sign] of Object.entries(CHANGES)) {
    const name = key as keyof typeof CHANGES
    const amount = Math.round((cents(order[name]) * left) / goodsPrice(order))
    own[name] = money(amount)
    total -= sign * amount
  }
  const lines = order.lines.map((line) => {
    const [count, free] = [line.count, line.free ?? 0].map((one) => Math.round(one * keptPart(order, line)))
    return count ? { ...line, count, free } : { ...line, isGone: true }
  })
  return { ...own, lines, total_price: money(total), pay_price: money(left + cents(order.card_price)) }
}

/** As its merchant reads it, who hasn't sold the membership. */
export const merchantsPart = (order: Order): Order => {
  const left = leftOf(order)
  return { ...left, pay_price: money(goodsPrice(left)), card_price: undefined }
}

/** What is left of an order, with as many pieces as are left. */
export const keptLines = (order: Order): OrderLine[] =>
  order.lines.map((line) => ({ ...line, count: keptCount(order, line) })).filter(({ count }) => count)

/** Places that are taken on a day: also by orders that still wait for their money. */
export const soldFor = (
  { orders }: Shop,
  { goods_id, spec_sku_id }: Pick<OrderLine, 'goods_id' | 'spec_sku_id'>,
  day: number,
) =>
  orders
    .filter(
      ({ booked, paid, created }) =>
        booked?.from === dayText(day) && (paid || now() <= created + TIME_TO_PAY),
    )
    .flatMap(keptLines)
    .filter((line) => line.goods_id === goods_id && line.spec_sku_id === spec_sku_id)
    .reduce((sum, { count }) => sum + count, 0)

const HALF_A_YEAR = 180 * DAY

/** How far a courier has got. */
export const COURIER_STEPS = {
  payed: '待接单',
  accepted: '待配送',
  geted: '配送中',
  gotoed: '已送达',
  completed: '已完成',
  cancel: '已退款',
}

export const courierStep = ({
  closed,
  received,
  arrived,
  shipped,
  accepted,
}: Order): keyof typeof COURIER_STEPS => {
  if (closed) return 'cancel'
  if (received) return 'completed'
  if (arrived) return 'gotoed'
  if (shipped) return 'geted'
  return accepted ? 'accepted' : 'payed'
}

export const courierText = (order: Order) => (order.refusal ? '已拒单' : COURIER_STEPS[courierStep(order)])

/** From when its codes can be used: nobody expects a guest before his first day, or has a room for one without nights. */
export const beginOf = ({ paid, booked, lines: [line] }: Order) => {
  if (booked) return startOf(booked.from)
  return kindOf(line).isStay ? Infinity : paid
}

/** Until when: to the end of the days that were booked. */
export const endOf = ({ paid, booked }: Order) => {
  const day = booked?.to || booked?.from
  return day ? startOf(day) + DAY - 1 : paid + HALF_A_YEAR
}

export const isExpired = (order: Order) => order.codes.length > 0 && now() > endOf(order)

/** Since when nothing more can happen with it: its buyer has got it all, or has let its codes expire. 0 until then. */
export const overSince = (order: Order) => order.received || (isExpired(order) ? endOf(order) : 0)

/** The text of an order's QR code: any phone can open it, and the merchant's scanner reads its last parameter. */
export const shownCode = (orderId: number, code = '', origin = '') => {
  const param = encodeURIComponent(encodeURIComponent(`o=${orderId}&d=${code}`))
  return `${origin}/sample/scan?code=${code || `order:${orderId}`}&param=${param}`
}

/** Nobody sees what others have bought. */
export const ownOrder = (call: Call, orderId = call.params.order_id) => {
  const { user_id } = needUser(call)
  const order = call.shop.orders.find((one) => String(one.order_id) === orderId && one.user_id === user_id)
  if (!order) throw new Refusal('订单不存在')
  return order
}
