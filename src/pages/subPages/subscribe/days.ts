import { dateFormat, shopTime, toMilliseconds } from '@/common/dates'
import { isMissing, isOn, isSame, toNumber } from '@/common/values'
import type { DayRecord } from '@/components/page/calendar'
import type { ReservationDay, ReserveInfo } from './api'

/** A day of the shop, as the phone's calendars have it. */
const dayOf = ({ ymd_c: seconds }: ReservationDay) => shopTime(toMilliseconds(seconds))

/** Days with a price but without stock stand in the calendar, too, though nobody can book them. */
const isUsable = ({ id, ymd, kucun, pay_text }: ReservationDay) =>
  isOn(id) && isOn(ymd) && (isOn(kucun) || isOn(pay_text))

export const calendarDays = (rows: ReservationDay[]): DayRecord[] =>
  rows.filter(isUsable).map((row) => ({
    id: String(row.ymd),
    priceStr: [row.text, row.kucun].filter((part) => !isMissing(part)).join(': '),
    kucun: row.kucun,
    payText: row.pay_text,
    timeStamp: dayOf(row).getTime(),
  }))

/** First and last day of a range. It may end on the day after the last one with stock: nobody stays that night. */
export const rangeLimits = (rows: ReservationDay[]) => {
  const days = rows
    .filter((row, place) => isUsable(row) || (place > 0 && isOn(rows[place - 1].kucun)))
    .filter(({ ymd_c: seconds }) => toMilliseconds(seconds))
    .map((row) => dayOf(row).getTime())
  return days.length ? { min: new Date(Math.min(...days)), max: new Date(Math.max(...days)) } : {}
}

/** "2026/05/01"; nothing for what is no day. */
export const slashedDay = (stamp: unknown) => dateFormat(stamp, { format: 'YYYY/MM/DD', fallback: '' })

export interface DayTile {
  /** "2026/5/1". */
  date: string
  weekday: string
  /** Empty means none, too. */
  kucun: number
}

export const dayTile = (row: ReservationDay): DayTile => {
  const day = dayOf(row)
  return {
    date: [day.getFullYear(), day.getMonth() + 1, day.getDate()].join('/'),
    weekday: `星期${'日一二三四五六'[day.getDay()]}`,
    kucun: toNumber(row.kucun),
  }
}

/** What somebody would like to come for. */
export interface Wish {
  /** "2026/05/01". */
  time: string
  /** Its name, if one was offered. */
  store?: string
}

/**
 * Whether that has been booked, or waits for the merchant's word. An earlier appointment may still stand for another day
 * or store, and one that was refused or given back stands for none.
 */
export const isBookedFor = (
  { apply_id, audit_status: state, reserve_time, store = [] }: ReserveInfo,
  { time, store: wanted }: Wish,
) => {
  const isStanding = isOn(apply_id) && (isSame(state, 1) || isSame(state, 2))
  const names = store.flatMap(({ name }) => name || [])
  const isThere = !wanted || !names.length || names.includes(wanted)
  return isStanding && isThere && slashedDay(dayOf({ ymd_c: reserve_time }).getTime()) === time
}
