import type { CapacitorGlobal } from '@capacitor/core'

export interface SystemInfo {
  platform: 'android' | 'ios'
  system: string
  statusBarHeight: number
  windowWidth: number
  windowHeight: number
  safeArea: { top: number; bottom: number; left: number; right: number; width: number; height: number }
  safeAreaInsets: { top: number; bottom: number; left: number; right: number }
}

/** Phones put the bridge to their own functions here before the app starts; a browser has none. */
const bridge = () => (globalThis as { Capacitor?: CapacitorGlobal }).Capacitor

export const isPhone = () => bridge()?.isNativePlatform() ?? false

/** Whether this build holds the plugin; known once the code of any plugin has arrived. */
export const hasPlugin = (name: string) => bridge()?.isPluginAvailable(name) ?? false

/** A browser on an iPhone counts as iOS, every other one as Android. */
export const platformName = (): 'android' | 'ios' => {
  const name = bridge()?.getPlatform()
  if (name === 'ios' || name === 'android') return name
  return /iPhone|iPad|iPod/.test(navigator.userAgent) ? 'ios' : 'android'
}

/** On a computer the app stands in a phone-wide column; the styles know it as `--app-width`. */
export const appWidth = () => (window.innerWidth < 600 ? Math.min(window.innerWidth, 480) : 400)

/** Pixels of a length in design units. */
export const toPixels = (units: number) => (units * appWidth()) / 750

/** The type of `body`, in design units. */
const BODY_TEXT = 28

/** Large type from the phone's settings: what is `fitted` into its place allows for it. */
export const noteTypeScale = () => {
  const scale = parseFloat(getComputedStyle(document.body).fontSize) / toPixels(BODY_TEXT)
  document.documentElement.style.setProperty('--type-scale', String(scale))
}

const inset = (side: string) => {
  const style = getComputedStyle(document.documentElement)
  return parseFloat(style.getPropertyValue(`--inset-${side}`)) || 0
}

const systemVersion = () => {
  const [, version] = /(?:iPhone OS|CPU OS|Android) ([\d._]+)/.exec(navigator.userAgent) ?? []
  return `${platformName() === 'ios' ? 'iOS' : 'Android'} ${version?.replaceAll('_', '.') ?? ''}`.trim()
}

export const readSystemInfo = (): SystemInfo => {
  const insets = { top: inset('top'), bottom: inset('bottom'), left: inset('left'), right: inset('right') }
  const width = appWidth()
  const height = window.innerHeight
  return {
    platform: platformName(),
    system: systemVersion(),
    statusBarHeight: insets.top,
    windowWidth: width,
    windowHeight: height,
    safeAreaInsets: insets,
    safeArea: {
      top: insets.top,
      left: insets.left,
      bottom: height - insets.bottom,
      right: width - insets.right,
      width: width - insets.left - insets.right,
      height: height - insets.top - insets.bottom,
    },
  }
}
