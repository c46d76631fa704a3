/** Time in the sample's city, which is eight hours ahead. Moments are Unix seconds. */
export const MINUTE = 60
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR

const AHEAD = 8 * HOUR

export const now = () => Math.floor(Date.now() / 1000)

/** "2026-12-22 18:30:05" */
export const timeText = (time = now()) =>
  new Date((time + AHEAD) * 1000).toISOString().slice(0, 19).replace('T', ' ')
/** "2026-12-22 18:30" */
export const minuteText = (time?: number) => timeText(time).slice(0, 16)
/** "2026-12-22" */
export const dayText = (time?: number) => timeText(time).slice(0, 10)
/** "2026-12" */
export const monthText = (time?: number) => timeText(time).slice(0, 7)

/** When the day of that moment began. */
export const dayOf = (time = now()) => time - ((time + AHEAD) % DAY)

export const isWeekend = (time: number) => [0, 6].includes(new Date((time + AHEAD) * 1000).getUTCDay())

/** Today at so many o'clock. */
export const today = (hours: number, minutes = 0) => dayOf() + hours * HOUR + minutes * MINUTE

/** When the day began that is written "2026-12-22". */
export const startOf = (day: string) => Date.parse(`${day}T00:00:00Z`) / 1000 - AHEAD
