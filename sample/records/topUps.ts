import { DAY, dayText, MINUTE, now, timeText } from '../clock.ts'
import { picture } from '../pictures.ts'
import { cents, money } from '../prices.ts'
import { themeMemory } from '../theme.ts'

/** What an order of credit for a phone looks like to its buyer. */
export interface TopUp {
  user_id: number
  order_no: string
  mobile: string
  /** Yuan that the phone gets. */
  amount: string
  /** 1 fast, 2 slow. */
  type: number
  /** In cents. */
  paid: number
  /** 10 not paid, 20 paid, 30 refunded. */
  pay_status: number
  /** 3: the operator could not do it. */
  failed?: boolean
  /** Unix seconds. */
  at: number
}

let nextNumber = 8_000_001

/** The newest first. */
export const topUps = themeMemory(() => [] as TopUp[])

export const createTopUp = (given: Pick<TopUp, 'user_id'> & Partial<TopUp>): TopUp => ({
  order_no: `HF${dayText(given.at).slice(0, 4)}${nextNumber++}`,
  mobile: '13800000000',
  amount: '50',
  type: 1,
  paid: 4980,
  pay_status: 20,
  at: now(),
  ...given,
})

const FAST_TAKES = MINUTE

/** 1 waiting, 2 done, 3 failed, 4 on its way. */
const stateOf = ({ pay_status, failed, type, at }: TopUp) => {
  if (pay_status === 10) return 1
  if (failed) return 3
  const age = now() - at
  if (age < 5) return 1
  return age > (type === 1 ? FAST_TAKES : DAY) ? 2 : 4
}

export const toTopUpRow = (order: TopUp) => ({
  order_no: order.order_no,
  create_time: timeText(order.at),
  image: picture('📱', { tone: order.type === 1 ? 20 : 200 }),
  title: `话费充值 ${order.amount} 元`,
  recharge_type: order.type,
  recharge_status: stateOf(order),
  pay_status: String(order.pay_status),
  pay_price: money(order.paid),
  recharge_phone: order.mobile,
})

export const sumsOf = (orders: TopUp[]) => {
  const paid = orders.filter(({ pay_status: status }) => status === 20)
  const sum = (read: (order: TopUp) => number) => money(paid.reduce((all, order) => all + read(order), 0))
  return {
    coupon_price: sum(({ amount, paid: own }) => cents(amount) - own),
    sum_pay_price: sum((order) => order.paid),
    sum_amount: sum(({ amount }) => cents(amount)),
    order_count: paid.length,
  }
}
