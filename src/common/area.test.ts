import { afterEach, expect, test, vi } from 'vitest'
import { storage } from '@/platform/storage'
import { forgetPickedArea, locateArea, pickArea } from './area'
import { site } from './site'

const POINT = { latitude: 30, longitude: 120 }
const HANGZHOU = { aid: 1, areaname: '杭州' }
const NINGBO = { aid: 2, areaname: '宁波' }

afterEach(() => {
  forgetPickedArea()
  vi.unstubAllGlobals()
})

test('the area of the phone counts for later requests, until the person picks one', async () => {
  const send = vi.fn(async () => new Response(JSON.stringify({ code: 1, data: HANGZHOU })))
  vi.stubGlobal('fetch', send)
  expect([await locateArea(POINT), site.info.aid]).toEqual([HANGZHOU, 1])

  const onItsWay = locateArea(POINT)
  pickArea(NINGBO)
  expect([await onItsWay, await locateArea(POINT)]).toEqual([NINGBO, NINGBO])
  expect([storage.get('aid'), site.info.aid, send.mock.calls.length]).toEqual([NINGBO, 2, 2])
})
