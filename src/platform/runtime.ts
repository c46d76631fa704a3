import { manifest } from '@/config/manifest'
import { pressBackKey } from './pages'
import { isPhone } from './system'

/** Gives the module, not `App` itself: whoever awaits a phone plugin calls its "then", which never answers. */
const phoneApp = () => import('@capacitor/app')

/** May be newer than the installed app, as its files can be replaced (`installResources`). */
export const runningVersion = async () => manifest.versionName

/** Does nothing in a browser. */
export const quitApp = async () => {
  if (isPhone()) await (await phoneApp()).App.exitApp()
}

/** With the files that were installed last: on a phone, reloading the page alone would bring the old ones. */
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

/** Only on a phone: a browser's back key changes its history (`history.ts`). */
export const listenToBackKey = async () => {
  if (!isPhone()) return
  const { App: app } = await phoneApp()
  await app.addListener('backButton', () => {
    if (!pressBackKey()) app.exitApp()
  })
}

/** Without this call the phone takes newly installed files for broken, and goes back to the old ones. */
export const confirmStart = async () => {
  if (!isPhone()) return
  const { LiveUpdate } = await import('@capawesome/capacitor-live-update')
  // It fails in builds that can't replace their files.
  await LiveUpdate.ready().catch(() => undefined)
}

export const hideLaunchScreen = async () => {
  if (!isPhone()) return
  const { SplashScreen } = await import('@capacitor/splash-screen')
  await SplashScreen.hide({ fadeOutDuration: 0 })
}
