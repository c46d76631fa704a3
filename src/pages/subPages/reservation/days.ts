import { dateFormat, shopMidnight } from '@/common/dates'
import { daysLater, type Stay } from '@/common/stay'

const textOf = (day: Date) => dateFormat(day.getTime(), { format: 'YYYY-MM-DD' })

/** One day, as the pages above read it: until the next one. */
export const dayFrom = (day: Date): Stay => ({
  dayLength: 1,
  startDate: textOf(day),
  endDate: textOf(daysLater(day, 1)),
})

/** The coming Saturday; none at the weekend. */
export const saturdayAfter = (day: Date) => {
  const weekday = day.getDay()
  return weekday >= 1 && weekday <= 5 ? daysLater(day, 6 - weekday) : undefined
}

/** In Unix seconds. */
export const startOfDay = ({ startDate }: Stay) => shopMidnight(startDate) / 1000
