import { flushPromises } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { storage } from '@/platform/storage'
import { homePlace } from './homePlace'

afterEach(() => {
  vi.unstubAllGlobals()
})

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
