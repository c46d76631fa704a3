import { toCents } from '@/common/money'
import { isMissing } from '@/common/values'
import type { Quote } from './api'

/** Whether the same bill is no dearer `without` the coupon. Both are asked for without points: they would pay either. */
export const isCouponIdle = ({ payment_amount: price }: Quote, { payment_amount: without }: Quote) =>
  !isMissing(price) && !isMissing(without) && toCents(without) <= toCents(price)
