import { sharedNow } from './clock'
import { twoDigits } from './countdown'

/** The back end writes moments as Unix seconds (10 digits) or milliseconds (13 digits): "stamps" here. */

export const dateParts = (date: Date) => ({
  year: String(date.getFullYear()),
  month: twoDigits(date.getMonth() + 1),
  day: twoDigits(date.getDate()),
  hours: twoDigits(date.getHours()),
  minutes: twoDigits(date.getMinutes()),
  secs: twoDigits(date.getSeconds()),
})

/** In milliseconds, NaN for anything but a stamp. */
export const toTimeStamp = (stamp: unknown) => {
  const text = String(stamp ?? '')
  if (text.length === 10) return Number(text) * 1000
  return text.length === 13 ? Number(text) : NaN
}

/** In milliseconds, of a stamp or a text such as "2026-05-01 18:00"; 0 when it can't be read. */
export const toMilliseconds = (date: unknown) => {
  const text = String(date ?? '')
  if (/^\d{13}$/.test(text)) return Number(text)
  if (/^\d{10}$/.test(text)) return Number(text) * 1000
  return new Date(text.replaceAll('-', '/')).getTime() || 0
}

const MINUTE = 60 * 1000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** How far the clocks of the shops, which are in China, are ahead of UTC. */
const AHEAD = 8 * HOUR

/** A date whose `getHours()` and so on are those of the shops' clocks at that moment, wherever the phone is. */
export const shopTime = (moment = sharedNow()) =>
  new Date(Number.isNaN(moment) ? moment : new Date(moment + AHEAD).toISOString().slice(0, -1))

/** The other way round: at which moment the shops' clocks show the given time. */
export const shopMoment = (time: unknown) => {
  const moment = toMilliseconds(time)
  return moment - new Date(moment).getTimezoneOffset() * MINUTE - AHEAD
}

/** At which moment the day begins in the shops. */
export const shopMidnight = (day: unknown) => {
  const date = new Date(toMilliseconds(day))
  return Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) - AHEAD
}

/** Between two dates such as "2026-05-01". Rounded, as a night may have an hour less when the clocks change. */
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

/** In the shops' time: for opening hours, booked times, and dates without a time of day. */
export const shopDateFormat = (stamp: unknown, style?: DateStyle) =>
  dateFormat(shopTime(toTimeStamp(stamp)).getTime(), style)

export const now = () => Math.round(sharedNow() / 1000)

/** Rounded up: when it is 0, the moment (in Unix seconds) has come for the back end as well. */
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
