import type { Numeric } from './records'
import { isMissing, toNumber } from './values'

/** "350m", "1.2km"; empty where the distance isn't known. */
export const distanceText = (kilometres: Numeric | null | undefined) => {
  if (isMissing(kilometres)) return ''
  const way = toNumber(kilometres)
  return way < 1 ? `${Math.round(way * 1000)}m` : `${kilometres}km`
}

/** With two decimals: "530m", "1.50km"; empty below ten metres. */
export const roughDistanceText = (kilometres: unknown) => {
  // 1.15 * 100 is 114.99999999999999.
  const cut = Math.floor(Number((toNumber(kilometres) * 100).toFixed(6))) / 100
  if (cut >= 1) return `${cut.toFixed(2)}km`
  return cut > 0 ? distanceText(cut) : ''
}
