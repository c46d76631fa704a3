import { Capacitor } from '@capacitor/core'
import { afterEach, expect, test, vi } from 'vitest'
import { askAtFirstStart } from './consent'
import { layers } from './dialogs'
import { pressBackKey, startPages, stopPages } from './pages'
import { storage } from './storage'

afterEach(() => {
  stopPages()
  vi.restoreAllMocks()
})

test('the back key is no answer to the first question for consent', async () => {
  vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(true)
  vi.spyOn(Capacitor, 'getPlatform').mockReturnValue('android')
  startPages()
  const asked = askAtFirstStart()
  expect(pressBackKey()).toBe(true)
  expect([layers.modals.length, storage.get('privacyConsent')]).toEqual([1, undefined])
  layers.modals[0].settle({ confirm: true, cancel: false })
  expect(await asked).toBe(true)
})
