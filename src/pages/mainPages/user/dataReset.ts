import { forgetPickedArea } from '@/common/area'
import { rememberClientId } from '@/common/launch'
import { setSiteInfo } from '@/common/site'
import { HOME } from '@/config/pageTable'
import { relaunchPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { isPhone } from '@/platform/system'

/** What people have agreed to on this phone, and payments that may have gone through without an answer. */
const KEPT = ['privacyConsent', 'agreeTime', 'permissionReasons', 'openMatters']

/** Forgets everything that the app has stored, and starts again on the home page. */
export const resetData = () => {
  const kept = KEPT.map((key) => [key, storage.get(key)] as const)
  storage.clear()
  for (const [key, value] of kept) storage.set(key, value)
  forgetPickedArea()
  setSiteInfo()
  if (isPhone()) rememberClientId()
  relaunchPage(HOME)
}
