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

/** Booked, or waiting for the merchant's word. One that was refused or given back can be followed by another. */
export const isStanding = ({ apply_id, audit_status: state }: ReserveInfo) =>
  isOn(apply_id) && (isSame(state, 1) || isSame(state, 2))
