import type { Shop } from '../shop.ts'
import { themeMemory } from '../theme.ts'
import type { Order } from './orders.ts'
import { changePoints, pointsFor } from './purse.ts'
import type { User } from './user.ts'

/** What buyers have taken after their payments: "order/reward". */
export const takenRewards = themeMemory(() => new Set<string>())

export const [POINTS, COUPON] = [1, 2]

/** Points that the purchase has brought. */
export const pointsTaken = (shop: Shop, { order_id, pay_price }: Order) =>
  takenRewards(shop).has(`${order_id}/${POINTS}`) ? pointsFor(pay_price) : 0

export const takePoints = (shop: Shop, user: User, { order_id, pay_price, lines }: Order, time?: number) => {
  takenRewards(shop).add(`${order_id}/${POINTS}`)
  const explain = `消费奖励：${lines[0]?.goods_name ?? ''}`
  changePoints(shop, user, pointsFor(pay_price), explain, time)
}
