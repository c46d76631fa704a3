import { Capacitor } from '@capacitor/core'
import { afterEach, expect, test, vi } from 'vitest'
import { layers } from './dialogs'
import { chooseImages } from './media'

const camera = vi.hoisted(() => ({ answer: '' }))

vi.mock('@capacitor/camera', () => ({
  Camera: { getPhoto: () => Promise.reject(new Error(camera.answer)) },
  CameraResultType: {},
  CameraSource: {},
}))

afterEach(() => {
  layers.modals.splice(0)
  vi.restoreAllMocks()
})

test.each([
  ['User denied access to camera', ['去设置']],
  ['User cancelled photos app', []],
])('a camera that answers "%s" offers %j', async (answer, offered) => {
  vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(true)
  camera.answer = answer
  const fail = vi.fn()
  await chooseImages({ sourceType: ['camera'], fail })
  expect(fail).toHaveBeenCalledOnce()
  expect(layers.modals.map(({ confirmText }) => confirmText)).toEqual(offered)
})
