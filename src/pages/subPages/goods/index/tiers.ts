import type { PriceTier } from '@/components/goods/goods'
import { isSame, toNumber } from '@/common/values'

/** How much of a tier is still to be had, from 0 to 1; a tier not yet reached is whole. */
export const unsoldShare = ({ type, number, lower_limit: from, upper_limit: to }: PriceTier) => {
  if (!isSame(type, 1)) return 1
  const size = toNumber(to) - toNumber(from) + 1
  return size > 0 ? Math.round((toNumber(number) / size) * 100) / 100 : 0
}
