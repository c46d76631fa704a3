import type { Numeric } from '@/common/records'
import { toNumber } from '@/common/values'
import type { PriceOffer } from './api'
import { isOpenRange, type PriceRange } from './search'

/**
 * Without an upper bound it means its lowest price and all above it; `max_price` is then below 0, or 0 where the back end
 * knows no prices.
 */
export interface PriceBand {
  min_price: number
  max_price: number
  name: string
}

const STEP = 10

export const stepOf = ({ transition }: PriceOffer) => toNumber(transition) || STEP

/** The whole range first. */
export const bandsOf = ({ min_price = 0, max_price = 0, list = [] }: PriceOffer): PriceBand[] => {
  const number = (price: Numeric) => toNumber(price)
  const whole = { min_price, max_price, name: `￥${min_price}-${max_price}` }
  return [whole, ...list].map(({ name = '', ...band }) => ({
    min_price: number(band.min_price),
    max_price: number(band.max_price),
    name,
  }))
}

/** Where the slider of a band begins and ends. */
export const boundsOf = ({ min_price: low, max_price: high }: PriceBand, step: number) =>
  high > 0 ? [low, high] : [0, low + step]

/** Where the thumbs stand for a range that was chosen before. */
export const thumbsOf = (range: PriceRange, step: number) => {
  const [low, high] = range
  return isOpenRange(range) ? [low, high + step] : [low, high]
}

/**
 * The slider moves in whole steps from its lower end, and rounds to them what it is given: a thumb that it has only
 * rounded stays where it was, and the last step means the end.
 */
export const movedThumbs = (moved: number[], before: number[], [low, high]: number[], step: number) => {
  const rounded = (price: number) => low + Math.round((price - low) / step) * step
  return moved.map((price, side) => [before[side], high].find((known) => rounded(known) === price) ?? price)
}

/** What the thumbs of a band's slider mean. */
export const rangeOf = ([low, high]: number[], band?: PriceBand): PriceRange =>
  band && band.max_price <= 0 && high > band.min_price ? [low, band.min_price, -1] : [low, high]
