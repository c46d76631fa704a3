import { storage } from '@/platform/storage'
import { getLocation } from './position'
import type { Numeric } from './records'
import { postP } from './requests'
import { isRecord } from './values'

/** As the back end writes it; the phone's `getLocation` gives `latitude` and `longitude`. */
export type Point = { lat: Numeric; lng: Numeric }

/** What the back end knows of a point. */
export interface Place {
  location?: Partial<Point>
  addressComponent?: { city?: string; district?: string }
  ad_info?: { province?: string; city_code?: Numeric }
  address?: string
}

/** Where the person is, or was last; never rejects. */
export const findPoint = async (...how: Parameters<typeof getLocation>): Promise<Point> => {
  const { latitude, longitude } = await getLocation(...how)
  return { lat: latitude, lng: longitude }
}

export const fetchAddressAt = async ({ lat, lng }: Point) =>
  (await postP<{ result?: Place } | null>('agent.index/getLocation', { lat, lng })).data ?? {}

/** For pages that show a city at once. */
export const lastPlace = () => {
  const place = storage.get<Place>('location')
  return isRecord(place) ? (place as Place) : {}
}

let choices = 0

/** The person looks at another city: if he is still being located, that no longer counts. */
export const choosePlace = (place: Place) => {
  choices++
  storage.set('location', place)
}

/** Finds the place where the person is, and stores it for all pages. Without an answer the last one stays. */
export const findPlace = async (point: Point | Promise<Point> = findPoint()) => {
  const before = choices
  const { lat, lng } = await point
  if (!lat || !lng) return lastPlace()
  const { result } = await fetchAddressAt({ lat, lng })
  if (!isRecord(result) || choices !== before) return lastPlace()
  storage.set('location', result)
  return result as Place
}
