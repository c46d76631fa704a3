import { shopDateFormat } from '@/common/dates'
import type { Numeric } from '@/common/records'
import type { StoreHours } from '@/components/shop/stores'

const clock = (instant: Numeric) => shopDateFormat(instant, { format: 'HH:mm:ss', fallback: '' })

/** Each range begins with five blanks, which the page keeps by its style. */
export const hoursTexts = (time?: StoreHours[]) => {
  if (!time) return ['无']
  return time
    .filter(Array.isArray)
    .map(([from, to, label]) => `     ${label ?? ''}${clock(from)}-${clock(to)}`)
}
