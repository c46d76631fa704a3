/*
 * Runs `HomePlace` against a stubbed `fetch` and checks which address stays stored, and that the
 * city is looked up again only after a move.
 */
import { flushPromises } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { storage } from '@/platform/storage'
import { homePlace, placeInputs } from './homePlace'

afterEach(() => {
  vi.unstubAllGlobals()
})

/**
 * Each key of `answers` is a part of an address; a request that matches none gets null as its
 * data.
 */
const placeWith = (answers: Record<string, unknown>) => {
  vi.stubGlobal('fetch', async (address: string) => {
    const [, data = null] = Object.entries(answers).find(([route]) => address.includes(route)) ?? []
    return new Response(JSON.stringify({ code: 1, data }))
  })
  return homePlace()
}

test('an answer without an address leaves the stored one', async () => {
  const address = { addressComponent: { city: '杭州市' } }
  await placeWith({ getLocation: { result: address } }).findCity({ lat: 30, lng: 120 })
  await placeWith({ getLocation: { result: '' } }).findCity({ lat: 30, lng: 120 })
  await flushPromises()
  expect(storage.get('location')).toEqual(address)
})

test('the city in the header is the one that the phone has come to', async () => {
  const lookups: string[] = []
  vi.stubGlobal('fetch', async (address: string, { body }: RequestInit) => {
    // Only city lookups are counted. The weather gets an empty list, which `fetchWeather` turns
    // into an empty object.
    if (!address.includes('getLocation')) return new Response(JSON.stringify({ code: 1, data: [] }))
    lookups.push(address)
    const city = String(body).includes('lat=30') ? '杭州市' : '上海市'
    return new Response(JSON.stringify({ code: 1, data: { result: { addressComponent: { city } } } }))
  })
  storage.set('getLocationTime', Date.now())
  const place = homePlace()
  const cities: unknown[] = []
  // The second pass finds its point equal to the one last asked for and returns early; the third
  // differs and asks again. That makes two lookups for three passes.
  for (const latitude of ['30', '30', '31']) {
    storage.set('appLatitude', latitude)
    await place.findCityAndWeather()
    cities.push(placeInputs({ is_display_location: 1 }, {}, place).agentName)
  }
  expect([cities, lookups.length]).toEqual([['杭州市', '杭州市', '上海市'], 2])
})
