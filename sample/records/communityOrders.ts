import { DAY, dayOf, HOUR } from '../clock.ts'
import { cents, money } from '../prices.ts'
import type { Shop } from '../shop.ts'
import { findListing } from './goods.ts'
import { lineOf } from './orderLines.ts'
import { createOrder, type Order } from './orders.ts'

/** Bought by neighbours together: `shipped` once it has arrived at the leader's, `received` once it was handed over. */
export const BY_LEADER = 5

/** What neighbours order today is at the leader's tomorrow at three. */
export const arrivalOf = (paid: number) => dayOf(paid) + DAY + 15 * HOUR

/** What has been bought from a leader, paid or not; the newest first. */
export const ordersAt = ({ orders }: Shop, regId: number) =>
  orders.filter(({ express_type, leader }) => express_type === BY_LEADER && leader === regId)

/** What the leader scans: all that waits for a buyer, or one order of his. */
export const pickupCode = (userId: number, orderId?: number, origin = '') => {
  const scene = `${orderId ? `a=${orderId}&` : ''}b=${userId}`
  return `${origin}/pickup?scene=${encodeURIComponent(scene)}`
}

/** `createCommunityOrder(shop, { user_id, leader: 8, goods: [[3001, 1], [3005, 2]], paid: now() - DAY })` */
export const createCommunityOrder = (
  shop: Shop,
  { goods, ...given }: Partial<Order> & { leader: number; goods: [id: number, count: number][] },
) => {
  const lines = goods.map(([id, count]) => lineOf(findListing({ shop }, id), undefined, count))
  const total = money(lines.reduce((sum, { price, count }) => sum + cents(price) * count, 0))
  return createOrder({
    express_type: BY_LEADER,
    lines,
    total_price: total,
    pay_price: total,
    ...(given.paid && { created: given.paid - 90, pay_type: 'wechat' }),
    ...given,
  })
}
