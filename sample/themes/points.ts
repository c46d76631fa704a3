import { DAY, now } from '../clock.ts'
import { offeredForPoints } from '../records/coupons.ts'
import type { Goods } from '../records/goods.ts'
import { pointsLedger, type Movement } from '../records/pointsLedger.ts'
import type { User } from '../records/user.ts'
import { needUser, pageOf, type Theme } from '../theme.ts'
import { freeCoupons } from './couponCentre.ts'

const SPENT = [
  ['-200', '兑换“湖滨小馆满 50 减 10 券”'],
  ['-88', '积分抵扣：手冲咖啡双人下午茶'],
  ['-500', '兑换“周末早午餐八折券”'],
  ['-30', ''],
  ['-120', '积分抵扣：西湖龙井明前礼盒（含手提袋与冲泡说明）'],
] as const

const spend = ({ user_id }: User, place: number): Movement => {
  const [update_money, explain] = SPENT[place % SPENT.length]
  const pay_time = now() - Math.round((place * 4.3 + 0.4) * DAY)
  return { user_id, pay_time, types: 2, update_money, explain }
}

/** Every third of the goods can be had partly for points. */
export const inPoints = (goods: Goods[]) =>
  goods
    .filter(({ goods_id: id }) => Number(id) % 3 === 1)
    .map((one) => {
      const price = Number(one.goods_price)
      const points = Math.max(50, Math.floor(price / 5) * 50)
      const goods_min_price = Math.max(0.1, price - points / 100).toFixed(2)
      return { ...one, dk_integral: `${points}.00`, goods_min_price }
    })

/** What points have been spent on, and what they buy. */
export default {
  routes: {
    'balance.Balance/balanceAndIntIntegral': (call) => {
      const { user_id } = needUser(call)
      const { start_time: start = 0, end_time: end = Infinity, types } = call.params
      const rows = pointsLedger(call.shop)
        .filter((one) => one.user_id === user_id && (!types || String(one.types) === types))
        // The last day counts as a whole.
        .filter(({ pay_time: time }) => time >= Number(start) && time < Number(end) + DAY)
      return pageOf(rows, call.params)
    },
    /** The mall has only these; the coupon centre the free ones too. */
    'Coupon/getCouponCenter': (call) => {
      const forPoints = offeredForPoints(call.shop, call.user)
      return pageOf(call.params.is_integral ? forPoints : [...freeCoupons(call), ...forPoints], call.params)
    },
  },
  history(shop) {
    pointsLedger(shop).push(...Array.from({ length: 46 }, (_, place) => spend(shop.users[0], place)))
  },
} satisfies Theme
