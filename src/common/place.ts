import { storage } from '@/platform/storage'
import { getLocation } from './position'
import type { Numeric } from './records'
import { postP } from './requests'
import { isRecord } from './values'

/** A point as the back end spells it; the phone's own `getLocation` says `latitude` and `longitude`. */
export type Point = { lat: Numeric; lng: Numeric }

/** What the back end knows of a point. The person's own is kept under "location". */
export interface Place {
  location?: Partial<Point>
  addressComponent?: { city?: string; district?: string }
  ad_info?: { province?: string; city_code?: Numeric }
  address?: string
}

/** Where the person is, ready to be sent. Fulfilled always, with the last known point if need be. */
export const findPoint = async (...how: Parameters<typeof getLocation>): Promise<Point> => {
  const { latitude, longitude } = await getLocation(...how)
  return { lat: latitude, lng: longitude }
}

export const fetchAddressAt = async ({ lat, lng }: Point) =>
  (await postP<{ result?: Place } | null>('agent.index/getLocation', { lat, lng })).data ?? {}

/** The place as it was found last: a page that shows the city at once reads it when it opens. */
export const lastPlace = () => {
  const place = storage.get<Place>('location')
  return isRecord(place) ? (place as Place) : {}
}

let choices = 0

/** The person wants to look at another city: what a lookup of their own place still finds no longer counts. */
export const choosePlace = (place: Place) => {
  choices++
  storage.set('location', place)
}

/**
 * Looks the person's place up and keeps it for every page; without an answer the last one stays. A page that needs
 * the point too hands on the promise of it: `findPlace(point)` after `const point = findPoint()`.
 */
export const findPlace = async (point: Point | Promise<Point> = findPoint()) => {
  const before = choices
  const { lat, lng } = await point
  if (!lat || !lng) return lastPlace()
  const { result } = await fetchAddressAt({ lat, lng })
  if (!isRecord(result) || choices !== before) return lastPlace()
  storage.set('location', result)
  return result as Place
}
