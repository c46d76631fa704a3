import type { Numeric } from '@/common/records'
import { toNumber } from '@/common/values'

export const countText = (count?: Numeric) => {
  const value = Math.max(0, toNumber(count))
  return value > 10000 ? `${Number((value / 10000).toFixed(2))}w` : String(value)
}
