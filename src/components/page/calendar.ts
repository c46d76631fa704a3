/*
 * Builds the data of a calendar: monthsBetween lists the months of a span, and daysOfMonth takes
 * one of them and lays out its cells. Days are matched with their records and with the chosen ones
 * by the id that dayId makes.
 */
import { dateParts, toMilliseconds } from '@/common/dates'
import type { Numeric } from '@/common/records'

/** What a page knows of a day. */
export interface DayRecord {
  /** "20260501". */
  id: string
  priceStr?: string
  numStr?: string
  /** Stock left; without any, `payText` shows in place of the price. */
  kucun?: Numeric
  payText?: string
  timeStamp?: number
  /**
   * Further members of a record are carried over into its cell.
   */
  [member: string]: unknown
}

export interface DayCell extends DayRecord {
  dayStr: string
  disabled: boolean
  active: boolean
}

export interface MonthEntry {
  id: string
  index: number
  timeStamp: number
  yearStr: string
  monthStr: string
}

/**
 * An average month of a 365-day year, in milliseconds.
 */
const MONTH = (365 / 12) * 24 * 60 * 60 * 1000

/**
 * Year first and padded parts make the order of the strings the order of the days, on which the
 * comparison with minDate relies.
 */
export const dayId = (date: Date) => {
  const { year, month, day } = dateParts(date)
  return year + month + day
}

/** The same day some months later, or the last one of a shorter month. */
const addMonths = (date: Date, months: number) => {
  // Starts from day 1, because 31 January moved by a month would otherwise overflow into March.
  // The day is set afterwards, at most to the month's last.
  const moved = new Date(date.getFullYear(), date.getMonth() + months, 1)
  // Day 0 of a month is the last day of the one before.
  const last = new Date(moved.getFullYear(), moved.getMonth() + 1, 0).getDate()
  moved.setDate(Math.min(date.getDate(), last))
  return moved
}

/**
 * Counts steps of a month from minDate, not calendar months touched: 2026-12-22 to 2027-12-22
 * gives 12 entries and ends with November. A leap year's 366 days make 12.03, rounded to 12.0, so
 * still 12. Equal or reversed dates give an empty list.
 */
export const monthsBetween = (minDate: unknown, maxDate: unknown): MonthEntry[] => {
  const from = toMilliseconds(minDate)
  // Rounding takes away the hour of a summer time and the day of a leap year.
  const count = Math.ceil(Math.round(((toMilliseconds(maxDate) - from) / MONTH) * 10) / 10)
  return Array.from({ length: Math.max(0, count) }, (_, index) => {
    const date = addMonths(new Date(from), index)
    const { year, month } = dateParts(date)
    return {
      id: year + month,
      index,
      timeStamp: date.getTime(),
      yearStr: `${year}年`,
      monthStr: `${Number(month)}月`,
    }
  })
}

/**
 * A day can be chosen when it has a record and isn't before minDate.
 */
export const daysOfMonth = (
  month: MonthEntry,
  { minDate, records, chosen }: { minDate: unknown; records: DayRecord[]; chosen: string[] },
): DayCell[] => {
  const first = new Date(new Date(month.timeStamp).getFullYear(), new Date(month.timeStamp).getMonth(), 1)
  const earliest = dayId(new Date(toMilliseconds(minDate)))
  // Such an id can't equal that of a day, so a blank is never taken for one.
  const blank = (_: unknown, place: number): DayCell => ({
    id: `offset${place}`,
    dayStr: '',
    priceStr: '',
    numStr: '',
    disabled: true,
    active: false,
  })
  const length = new Date(first.getFullYear(), first.getMonth() + 1, 0).getDate()
  const days = Array.from({ length }, (_, index): DayCell => {
    const date = new Date(first.getFullYear(), first.getMonth(), index + 1)
    const id = dayId(date)
    // The first record with this id counts. It is spread last into the cell, so its price replaces
    // the empty one.
    const record = records.find((one) => one.id === id)
    return {
      id,
      dayStr: String(index + 1),
      timeStamp: date.getTime(),
      priceStr: '',
      numStr: '',
      disabled: !record || id < earliest,
      active: chosen.includes(id),
      ...record,
    }
  })
  // getDay is 0 on Sunday: weeks begin there, and a month that starts on a Sunday gets no blanks.
  return [...Array.from({ length: first.getDay() }, blank), ...days]
}
