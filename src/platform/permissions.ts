import { showToast } from './dialogs'
import { isPhone } from './system'

export type Permission = 'userInfo' | 'userLocation' | 'address' | 'writePhotosAlbum' | 'camera'

/** The person has come back from another app, or looks at the page again. */
const returned = () =>
  new Promise<void>((resolve) => {
    const listen = () => {
      if (document.visibilityState !== 'visible') return
      document.removeEventListener('visibilitychange', listen)
      resolve()
    }
    document.addEventListener('visibilitychange', listen)
  })

/** Opens the phone's settings of this app, where a refused permission can be given; ends when the person is back. */
export const openPermissionSettings = async () => {
  if (!isPhone()) return showToast('请在浏览器的网站设置中开启权限')
  const { NativeSettings, AndroidSettings, IOSSettings } = await import('capacitor-native-settings')
  const back = returned()
  await NativeSettings.open({ optionAndroid: AndroidSettings.ApplicationDetails, optionIOS: IOSSettings.App })
  await back
}

export const permissionGranted = async (permission: Permission) => {
  if (permission === 'userLocation') {
    const { Geolocation } = await import('@capacitor/geolocation')
    return (await Geolocation.checkPermissions().catch(() => null))?.location === 'granted'
  }
  if (permission === 'camera' || permission === 'writePhotosAlbum') {
    const { Camera } = await import('@capacitor/camera')
    const state = await Camera.checkPermissions().catch(() => null)
    return ['granted', 'limited'].includes(String(permission === 'camera' ? state?.camera : state?.photos))
  }
  return true
}

/** Asks for the camera while the person has not decided yet; false once it has been refused. */
export const askForCamera = async () => {
  if (!isPhone()) return true
  const { Camera } = await import('@capacitor/camera')
  const state = await Camera.requestPermissions({ permissions: ['camera'] }).catch(() => null)
  return state?.camera !== 'denied'
}
