import { sharedNow } from './clock'
import { twoDigits } from './countdown'

/** Times of the back end: Unix seconds with 10 digits or milliseconds with 13, shown in the phone's own time. */

export const dateParts = (date: Date) => ({
  year: String(date.getFullYear()),
  month: twoDigits(date.getMonth() + 1),
  day: twoDigits(date.getDate()),
  hours: twoDigits(date.getHours()),
  minutes: twoDigits(date.getMinutes()),
  secs: twoDigits(date.getSeconds()),
})

/** Milliseconds of a stamp, NaN when it is none. */
export const toTimeStamp = (stamp: unknown) => {
  const text = String(stamp ?? '')
  if (text.length === 10) return Number(text) * 1000
  return text.length === 13 ? Number(text) : NaN
}

/** Milliseconds of a date that a page gives as stamp, seconds or text; 0 when it can't be read. */
export const toMilliseconds = (date: unknown) => {
  const text = String(date ?? '')
  if (/^\d{13}$/.test(text)) return Number(text)
  if (/^\d{10}$/.test(text)) return Number(text) * 1000
  return new Date(text.replaceAll('-', '/')).getTime() || 0
}

const MINUTE = 60 * 1000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** The shops stand in China, wherever the phone is. */
const AHEAD = 8 * HOUR

/** What the clocks in the shops show at a moment in milliseconds: written as the phone's own time. */
export const shopTime = (moment = sharedNow()) =>
  new Date(Number.isNaN(moment) ? moment : new Date(moment + AHEAD).toISOString().slice(0, -1))

/** The way back: when the clocks in the shops show what a text or a date of the phone says. */
export const shopMoment = (time: unknown) => {
  const moment = toMilliseconds(time)
  return moment - new Date(moment).getTimezoneOffset() * MINUTE - AHEAD
}

/** When a day begins in the shops, in milliseconds. The day is one of the phone's calendar: a date or its stamp. */
export const shopMidnight = (day: unknown) => {
  const date = new Date(toMilliseconds(day))
  return Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) - AHEAD
}

/** From "2026-05-01" or "2026/05/01" to the next such date; a change of the clocks takes no night away. */
export const nightsBetween = (start: unknown, end: unknown) =>
  Math.round((toMilliseconds(end) - toMilliseconds(start)) / DAY)

export interface DateStyle {
  format?: string
  fallback?: string
}

export const dateFormat = (stamp: unknown = '', style: DateStyle | unknown = {}) => {
  const isStyle = typeof style === 'object' && style !== null
  const { format = 'YYYY-MM-DD HH:mm:ss', fallback = '--' } = (isStyle ? style : {}) as DateStyle
  const date = new Date(toTimeStamp(stamp))
  if (Number.isNaN(date.getTime())) return fallback
  const { year, month, day, hours, minutes, secs } = dateParts(date)
  const parts: Record<string, string> = { YYYY: year, MM: month, DD: day, HH: hours, mm: minutes, ss: secs }
  return format.replace(/YYYY|MM|DD|HH|mm|ss/g, (token) => parts[token])
}

/** The same by the clocks in the shops: for opening hours, booked times, and days without an hour. */
export const shopDateFormat = (stamp: unknown, style?: DateStyle) =>
  dateFormat(shopTime(toTimeStamp(stamp)).getTime(), style)

export const now = () => Math.round(sharedNow() / 1000)

/** Whole seconds until a moment in Unix seconds. At their end it has come: the back end knows of it as well. */
export const secondsUntil = (moment: unknown) => {
  const left = Math.ceil(Number(moment) - sharedNow() / 1000)
  return left > 0 ? left : 0
}

export interface ActivityStatus {
  /** 0 not started, 1 running, 2 ended. */
  status: 0 | 1 | 2
  activityText: string
  /** Seconds until the start or the end. */
  leftTime: number
}

/** Times in Unix seconds, numbers or numeric texts. */
export const getActivityStatus = (start: unknown = 0, end: unknown = 0): ActivityStatus => {
  const [from, to, moment] = [Number(start), Number(end), now()]
  if (moment < from) return { status: 0, activityText: '活动未开始', leftTime: Math.floor(from - moment) }
  if (from <= moment && moment < to)
    return { status: 1, activityText: '活动进行中', leftTime: Math.floor(to - moment) }
  if (moment >= to) return { status: 2, activityText: '活动已结束', leftTime: 0 }
  return { status: 0, activityText: '', leftTime: 0 }
}
