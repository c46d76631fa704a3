import { flushPromises } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { forgetPickedArea, pickArea } from '@/common/area'
import { layers } from '@/platform/dialogs'
import { storage } from '@/platform/storage'
import { homePlace, placeInputs } from './homePlace'

const HANGZHOU = { aid: 1, areaname: '杭州' }

afterEach(() => {
  forgetPickedArea()
  vi.unstubAllGlobals()
  layers.modals.splice(0)
})

const placeWith = (answers: Record<string, unknown>) => {
  vi.stubGlobal('fetch', async (address: string) => {
    const [, data = null] = Object.entries(answers).find(([route]) => address.includes(route)) ?? []
    return new Response(JSON.stringify({ code: 1, data }))
  })
  return homePlace()
}

test('a picked area stays in the header until the person agrees to go back', async () => {
  const setting = { agent_open: '1', agent_tip_switch: '1' }
  const place = placeWith({ getAid: HANGZHOU, aidTip: { ...HANGZHOU, status: 1 } })
  const name = () => placeInputs(setting, place.aidRes, place.locationRes).agentName
  expect(name()).toBe('正在定位')
  pickArea({ aid: 2, areaname: '宁波' })
  const answerDialog = async (confirm: boolean) => {
    const check = place.checkArea(setting, () => true)
    await vi.waitFor(() => expect(layers.modals).toHaveLength(1))
    layers.modals[0].settle({ confirm, cancel: !confirm })
    const hasSwitched = await check
    await place.findArea()
    return [hasSwitched, name()]
  }
  expect(await answerDialog(false)).toEqual([false, '宁波'])
  expect(await answerDialog(true)).toEqual([true, '杭州'])
})

test('an answer without an address leaves the stored one', async () => {
  const address = { addressComponent: { city: '杭州市' } }
  await placeWith({ getLocation: { result: address } }).findCity({ lat: 30, lng: 120 })
  await placeWith({ getLocation: { result: '' } }).findCity({ lat: 30, lng: 120 })
  await flushPromises()
  expect(storage.get('location')).toEqual(address)
})
