import { showToast } from './dialogs'
import { isPhone } from './system'

export type Permission = 'userInfo' | 'userLocation' | 'address' | 'writePhotosAlbum' | 'camera'

/** Ends when the person comes back from another app. */
const returned = () =>
  new Promise<void>((resolve) => {
    const listen = () => {
      if (document.visibilityState !== 'visible') return
      document.removeEventListener('visibilitychange', listen)
      resolve()
    }
    document.addEventListener('visibilitychange', listen)
  })

/** There people can give a permission that they have refused. Ends when they are back. */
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

/** False if the person has refused, now or before. */
export const askForCamera = async () => {
  if (!isPhone()) return true
  const { Camera } = await import('@capacitor/camera')
  const state = await Camera.requestPermissions({ permissions: ['camera'] }).catch(() => null)
  return state?.camera !== 'denied'
}
