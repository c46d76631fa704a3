import { shopMidnight } from '@/common/dates'
import type { Place } from '@/common/place'
import type { Numeric } from '@/common/records'
import { completeStay, type Stay } from '@/common/stay'
import { safeDecode } from '@/common/util'
import { toNumber } from '@/common/values'
import { pageLink, type LoadOptions } from '@/platform/routes'

/** From the first to the second price; with a third one of -1 the second is where "and above" begins. */
export type PriceRange = number[]

export const isOpenRange = (range: PriceRange) => range[2] === -1

export const rangeText = (range: PriceRange) => {
  const [low, high] = range
  return range.length ? `￥${low}~￥${high}${isOpenRange(range) ? '以上' : ''}` : ''
}

/** Off, or one way or the other. */
export type SortState = '' | 0 | 1

export const nextSort = (state: SortState): SortState => (state === '' ? 0 : state === 0 ? 1 : '')

export interface Wishes {
  /** 1 hotel, 2 homestay. */
  hotelType: number
  calendarData: Stay
  num: number
  keyword: string
  priceRange: PriceRange
}

/** Where the results of the search form stand. */
export const resultsRoute = (
  { calendarData: stay, priceRange, keyword, hotelType, num }: Wishes,
  band: Numeric,
) =>
  pageLink('pages/subPages/hotel/searchList', {
    date: `${stay.startDate},${stay.endDate}`,
    price: priceRange.join(','),
    priceCurrent: band,
    keyword,
    hotelType,
    num,
  })

export const readWishes = (query: LoadOptions): Wishes => {
  const [startDate, endDate] = safeDecode(query.date ?? '').split(',')
  return {
    hotelType: toNumber(query.hotelType) || 1,
    calendarData: startDate && endDate ? completeStay({ startDate, endDate }) : {},
    num: toNumber(query.num) || 1,
    keyword: safeDecode(query.keyword ?? ''),
    priceRange: query.price ? safeDecode(query.price).split(',').map(Number) : [],
  }
}

/** In milliseconds. */
export const stayPeriod = ({ startDate, endDate }: Stay) =>
  startDate && endDate ? { start_time: shopMidnight(startDate), end_time: shopMidnight(endDate) } : {}

interface Narrowing {
  location: Place
  facility?: Numeric
  /** At most one of them is on. */
  distance: SortState
  price: SortState
}

/** What the results are asked with, page and size aside. */
export const searchParams = (wishes: Wishes, { location, facility, distance, price }: Narrowing) => {
  const [low, high] = wishes.priceRange
  return {
    hotel_type: wishes.hotelType,
    serve_id: facility,
    search: wishes.keyword,
    min_price: low,
    lng: location.location?.lng,
    lat: location.location?.lat,
    num: wishes.num,
    max_price: isOpenRange(wishes.priceRange) ? -1 : high,
    sort_type: distance !== '' ? distance : price !== '' ? price + 2 : undefined,
    ...stayPeriod(wishes.calendarData),
  }
}
