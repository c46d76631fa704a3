import { DAY, dayOf, HOUR } from '../clock.ts'
import type { Shop } from '../shop.ts'
import type { Order } from './orders.ts'
import { pastOrder } from './pastOrder.ts'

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
) => pastOrder(shop, goods, { express_type: BY_LEADER, ...given })
