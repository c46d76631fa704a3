import type { Numeric } from './records'
import { isMissing, toNumber } from './values'

/** Kilometres as people say them: "350m", "1.2km"; nothing where the distance isn't known. */
export const distanceText = (kilometres: Numeric | null | undefined) => {
  if (isMissing(kilometres)) return ''
  const way = toNumber(kilometres)
  return way < 1 ? `${Math.round(way * 1000)}m` : `${kilometres}km`
}

/** The same cut to two decimals, "530m", "1.50km"; nothing below ten metres. */
export const roughDistanceText = (kilometres: unknown) => {
  // A sum such as 1.15 * 100 falls short of 115 by a hair.
  const cut = Math.floor(Number((toNumber(kilometres) * 100).toFixed(6))) / 100
  if (cut >= 1) return `${cut.toFixed(2)}km`
  return cut > 0 ? distanceText(cut) : ''
}
