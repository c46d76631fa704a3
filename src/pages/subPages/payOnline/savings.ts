import { toCents } from '@/common/money'
import { isMissing } from '@/common/values'
import type { Quote } from './api'

/** Money and points together: a coupon may save either. */
const costOf = ({ payment_amount: price, integral_deduct: points }: Quote, usesPoints: boolean) =>
  toCents(price) + (usesPoints ? toCents(points) : 0)

/** Whether the same bill is no dearer `without` the coupon. */
export const isCouponIdle = (quote: Quote, without: Quote, usesPoints: boolean) =>
  !isMissing(without.payment_amount) && costOf(without, usesPoints) <= costOf(quote, usesPoints)
