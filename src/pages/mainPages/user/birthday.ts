import { toNumber } from '@/common/values'

/** The back end keeps the day's beginning in China, whose clocks changed in summer until 1991. */
const days = new Intl.DateTimeFormat('en-US', {
  timeZone: 'Asia/Shanghai',
  year: 'numeric',
  month: '2-digit',
  day: '2-digit',
})

/** "1990-05-01" of Unix seconds; empty when there is no birthday. */
export const birthdayText = (seconds: unknown) => {
  const time = toNumber(seconds)
  if (!time) return ''
  const parts = Object.fromEntries(days.formatToParts(time * 1000).map(({ type, value }) => [type, value]))
  return `${parts.year}-${parts.month}-${parts.day}`
}
