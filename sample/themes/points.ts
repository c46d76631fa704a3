import { cents } from '../prices.ts'
import { withState } from '../records/coupons.ts'
import type { Goods } from '../records/goods.ts'
import { spendPoints } from '../records/purse.ts'
import { pageOf, type Theme } from '../theme.ts'
import { freeCoupons } from './couponCentre.ts'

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

/** What points buy. */
export default {
  routes: {
    /** The mall has only these; the coupon centre the free ones too. */
    'Coupon/getCouponCenter': (call) => {
      const forPoints = withState(call.shop, call.user, call.shop.pointsCoupons)
      return pageOf(call.params.is_integral ? forPoints : [...freeCoupons(call), ...forPoints], call.params)
    },
  },
  compose(shop) {
    shop.onPaid.push(({ user_id, points_money, lines: [line] }) => {
      const buyer = shop.users.find((one) => one.user_id === user_id)
      if (buyer) spendPoints(shop, buyer, cents(points_money), line.goods_name)
    })
  },
} satisfies Theme
