import { manifest } from '@/config/manifest'
import { pressBackKey } from './pages'
import { isPhone } from './system'

/** Only the module: awaited by itself, a phone plugin is asked for a method "then" and never answers. */
const phoneApp = () => import('@capacitor/app')

/** The version of what runs here, which on a phone may be newer than the app that was installed. */
export const runningVersion = async () => manifest.versionName

/** Leaves the app; a browser can't be left, so it keeps showing the page. */
export const quitApp = async () => {
  if (isPhone()) await (await phoneApp()).App.exitApp()
}

/** With the package that was installed last: on a phone, the address alone would bring the old files again. */
export const restartApp = async () => {
  if (isPhone()) {
    const { LiveUpdate } = await import('@capawesome/capacitor-live-update')
    const isUnderWay = await LiveUpdate.reload().then(
      () => true,
      () => false,
    )
    if (isUnderWay) return
  }
  location.reload()
}

/** Ties the phone's back key to the pages; the browser's goes through its history. */
export const listenToBackKey = async () => {
  if (!isPhone()) return
  const { App: app } = await phoneApp()
  await app.addListener('backButton', () => {
    if (!pressBackKey()) app.exitApp()
  })
}

/** A newly installed package stays only when its app has come this far. */
export const confirmStart = async () => {
  if (!isPhone()) return
  const { LiveUpdate } = await import('@capawesome/capacitor-live-update')
  // Where packages can't be installed there is nothing to confirm.
  await LiveUpdate.ready().catch(() => undefined)
}

/** The launch screen stays up until the first page stands. */
export const hideLaunchScreen = async () => {
  if (!isPhone()) return
  const { SplashScreen } = await import('@capacitor/splash-screen')
  await SplashScreen.hide({ fadeOutDuration: 0 })
}
