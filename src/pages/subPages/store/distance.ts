import { toNumber } from '@/common/values'

/** "530m", "1.50km"; nothing where the distance isn't known. */
export const distanceText = (kilometres: unknown) => {
  // A sum such as 1.15 * 100 falls short of 115 by a hair.
  const cut = Math.floor(Number((toNumber(kilometres) * 100).toFixed(6))) / 100
  if (cut >= 1) return `${cut.toFixed(2)}km`
  return cut > 0 ? `${Math.round(cut * 1000)}m` : ''
}
