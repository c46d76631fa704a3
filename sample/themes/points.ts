import { cents, money } from '../prices.ts'
import { withState } from '../records/coupons.ts'
import type { Goods } from '../records/goods.ts'
import { MOST_POINTS } from '../records/purse.ts'
import { pageOf, type Theme } from '../theme.ts'
import { freeCoupons } from './couponCentre.ts'

/** What is sent can be had partly for points, as the checkout takes them. */
export const inPoints = (goods: Goods[]) =>
  goods
    .filter(({ goods_price: price, isexpress }) => Number(isexpress) === 1 && cents(price) > MOST_POINTS)
    .map((one) => ({
      ...one,
      dk_integral: `${MOST_POINTS}.00`,
      goods_min_price: money(cents(one.goods_price) - MOST_POINTS),
    }))

/** What points buy. */
export default {
  routes: {
    /** The mall has only these; the coupon centre the free ones too. */
    'Coupon/getCouponCenter': (call) => {
      const forPoints = withState(call.shop, call.user, call.shop.pointsCoupons)
      return pageOf(call.params.is_integral ? forPoints : [...freeCoupons(call), ...forPoints], call.params)
    },
  },
} satisfies Theme
