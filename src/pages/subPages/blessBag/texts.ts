/*
 * Turns raw counts, stamps and store records into short display texts.
 */
import { shopDateFormat } from '@/common/dates'
import type { Numeric } from '@/common/records'
import { toNumber } from '@/common/values'
import { withOpeningHours, type BusinessStore } from '@/components/shop/stores'

/**
 * From 10000 on it counts in ten thousands with two decimals: 123456 gives 12.3456 and reads
 * "12.35w".
 */
export const countText = (count: Numeric = 0) =>
  toNumber(count) > 9999 ? `${(toNumber(count) / 10000).toFixed(2)}w` : String(toNumber(count))

/** "2026.12.5 " */
export const dayText = (stamp?: Numeric) => {
  // The space in the format splits off the day, so that Number can drop its leading zero while the
  // month would keep one.
  const [month, day] = shopDateFormat(stamp, { format: 'YYYY.MM. DD', fallback: '' }).split(' ')
  return month && `${month}${Number(day)} `
}

export const openingText = (store: BusinessStore) => {
  const { time = [], start_time, end_time } = withOpeningHours(store)
  const ranges = time.length ? time : [[start_time, end_time, '']]
  return `营业时间：${ranges.map(([from, to, label]) => `${label ?? ''}${from}-${to}`).join(' ')}`
}
