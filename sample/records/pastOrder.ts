import { MINUTE } from '../clock.ts'
import { cents, feesOf, money } from '../prices.ts'
import type { Shop } from '../shop.ts'
import { codesFor } from './giftCodes.ts'
import { findListing } from './goods.ts'
import { lineOf } from './orderLines.ts'
import { createOrder, totalOf, type Order } from './orders.ts'

/** In cents: with every fee, without every saving. */
const priceOf = (order: Order) => {
  const { total_price, express_price, packing_fee, coupon_price, points_money, price_cut } = order
  const savings = [coupon_price, points_money, price_cut]
  const others = [order.member_saving, order.founder_saving, order.card_saving]
  const sum = (amounts: unknown[]) => amounts.reduce<number>((total, one) => total + cents(one), 0)
  return sum([total_price, express_price, packing_fee]) - sum([...savings, ...others])
}

/**
 * What somebody has bought before the shop opened, at its price of today: `pastOrder(shop, [[3, 2]], { express_type: 6, paid })`.
 * Codes of an order that is over were used then, and the money of one that was refused is back.
 */
export const pastOrder = (
  shop: Shop,
  goods: [id: unknown, count: number][],
  given: Partial<Order> & { express_type: number },
): Order => {
  const { express_type, received = 0, by, paid = 0, order_type } = given
  const lines = goods.map(([id, count]) =>
    lineOf(findListing({ shop }, id), undefined, count, String(order_type ?? 1)),
  )
  const total = totalOf(lines)
  const codes = express_type === 3 && paid ? codesFor(shop, lines) : []
  const used = received ? { check_status: 1 as const, check_time: received, by } : {}
  const order = createOrder({
    lines,
    total_price: money(total),
    ...feesOf(express_type, total),
    codes: codes.map((code) => ({ ...code, ...used })),
    ...(paid && { created: paid - MINUTE, pay_type: 'wechat' }),
    ...given,
  })
  const price = priceOf(order)
  return { ...order, pay_price: money(price), ...(order.paid && order.closed && { returned: price }) }
}
