import { money } from '../prices.ts'
import type { Shop } from '../shop.ts'
import { themeMemory } from '../theme.ts'
import { keptOf, type Order } from './orders.ts'
import { changePoints, pointsFor } from './purse.ts'
import type { User } from './user.ts'

/** What buyers have taken after their payments: "order/reward". */
export const takenRewards = themeMemory(() => new Set<string>())

export const [POINTS, COUPON] = [1, 2]

export const takePoints = (shop: Shop, user: User, order: Order, time?: number) => {
  takenRewards(shop).add(`${order.order_id}/${POINTS}`)
  order.points = pointsFor(money(keptOf(order)))
  changePoints(shop, user, order.points, `消费奖励：${order.lines[0]?.goods_name ?? ''}`, time)
}
