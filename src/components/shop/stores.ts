import { shopTime } from '@/common/dates'
import type { Point } from '@/common/place'
import type { Numeric } from '@/common/records'
import { formatTime } from '@/common/util'
import { isMissing, listOf, toNumber } from '@/common/values'

/** From, to, and what the hours are for. Only the time of day of both instants counts. */
export type StoreHours = [Numeric, Numeric, string?]

/** A merchant's shop; the times are stamps as sent, hours and minutes once they are shown. */
export interface BusinessStore extends Partial<Point> {
  id: Numeric
  bus_id: Numeric
  name: string
  time?: StoreHours[]
  start_time?: Numeric
  end_time?: Numeric
  mobile?: string
  address?: string
  /** Kilometres from the position that was sent. */
  distance?: Numeric
}

/** The time of day in the shop; nothing for a time that is missing. */
const clock = (seconds?: Numeric) =>
  isMissing(seconds) ? '' : formatTime(shopTime(Number(seconds) * 1000).getTime() / 1000, 'rule').slice(-5)

/** Puts times of day in place of the instants that the back end sends. */
export const withOpeningHours = <Store extends BusinessStore>(store: Store): Store => ({
  ...store,
  time: listOf(store.time)
    .filter(Array.isArray)
    .map(([from, to, label]) => [clock(toNumber(from) / 1000), clock(toNumber(to) / 1000), label]),
  start_time: clock(store.start_time),
  end_time: clock(store.end_time),
})
