import { sharedNow } from '@/common/clock'
import { shopMidnight } from '@/common/dates'
import type { Numeric } from '@/common/records'
import { isSame } from '@/common/values'

/** How long a membership card is valid. */
export interface CardTime {
  /** 2: between two dates; any other for a number of days. */
  card_type?: Numeric
  card_time_date?: { start_time?: string; end_time?: string } | Numeric
}

/** In milliseconds, if a card with dates doesn't count yet. */
export const beginOf = ({ card_type: kind, card_time_date: time }: CardTime = {}) => {
  const begin = isSame(kind, 2) && typeof time === 'object' ? shopMidnight(time.start_time) : 0
  return begin > sharedNow() ? begin : undefined
}
