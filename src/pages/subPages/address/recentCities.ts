import { isSame } from '@/common/values'
import { storage } from '@/platform/storage'
import type { City } from './api'

const KEY = 'S_RECENT_CITIES'
const MOST = 6

export const recentCities = () => {
  const cities = storage.get<City[]>(KEY)
  return Array.isArray(cities) ? cities : []
}

/** The newest first, each city once. */
export const rememberCity = (city: City) => {
  const others = recentCities().filter(({ id }) => !isSame(id, city.id))
  const cities = [city, ...others].slice(0, MOST)
  storage.set(KEY, cities)
  return cities
}
