/** The day that a text names, as the leader's routes take it: milliseconds of its midnight in UTC. */
export const dayStamp = (text = '') => {
  const [, year, month, day] = /(\d{4})\D+(\d{1,2})\D+(\d{1,2})/.exec(text) ?? []
  return day ? Date.UTC(Number(year), Number(month) - 1, Number(day)) : ''
}

/** What the filters of the leader's pages offer. */
export const dayLimits = (today = new Date()) => {
  const yearsLater = (years: number) =>
    new Date(today.getFullYear() + years, today.getMonth(), today.getDate())
  return { min: yearsLater(-60), max: yearsLater(2) }
}
