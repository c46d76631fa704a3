import { afterEach, expect, test, vi } from 'vitest'
import { choosePlace, findPlace, lastPlace } from './place'

const HERE = { addressComponent: { city: '杭州市' } }
const CHOSEN = { addressComponent: { city: '上海市' } }

afterEach(() => void vi.unstubAllGlobals())

test('a city that is chosen while the phone still looks for its place stays chosen', async () => {
  const answer = () => new Response(JSON.stringify({ code: 1, data: { result: HERE } }))
  vi.stubGlobal('fetch', async () => answer())
  let locate = (_point: { lat: number; lng: number }) => {}
  const lookup = findPlace(new Promise((resolve) => (locate = resolve)))
  choosePlace(CHOSEN)
  locate({ lat: 30, lng: 120 })
  expect([await lookup, lastPlace()]).toEqual([CHOSEN, CHOSEN])
  expect([await findPlace({ lat: 30, lng: 120 }), lastPlace()]).toEqual([HERE, HERE])
})
