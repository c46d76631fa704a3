import { manifest } from '@/config/manifest'
import { pressBackKey } from './pages'
import { isPhone } from './system'

const phoneApp = async () => (await import('@capacitor/app')).App

/** The version name of the installed app. */
export const runningVersion = async () =>
  isPhone() ? (await (await phoneApp()).getInfo()).version : manifest.versionName

/** Leaves the app; a browser can't be left, so it keeps showing the page. */
export const quitApp = async () => {
  if (isPhone()) await (await phoneApp()).exitApp()
}

export const restartApp = () => location.reload()

/** Ties the phone's back key to the pages; the browser's goes through its history. */
export const listenToBackKey = async () => {
  if (!isPhone()) return
  const app = await phoneApp()
  await app.addListener('backButton', () => {
    if (!pressBackKey()) app.exitApp()
  })
}

/** The launch screen stays up until the first page stands. */
export const hideLaunchScreen = async () => {
  if (!isPhone()) return
  const { SplashScreen } = await import('@capacitor/splash-screen')
  await SplashScreen.hide({ fadeOutDuration: 0 })
}
