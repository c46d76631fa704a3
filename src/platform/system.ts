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

/** The way to the phone's own functions; nothing in a browser. */
const bridge = () => (globalThis as { Capacitor?: CapacitorGlobal }).Capacitor

export const isPhone = () => bridge()?.isNativePlatform() ?? false

/** Whether this build has the plugin. Load any plugin's module before asking. */
export const hasPlugin = (name: string) => bridge()?.isPluginAvailable(name) ?? false

/** A browser on an iPhone counts as iOS, every other one as Android. */
export const platformName = (): 'android' | 'ios' => {
  const name = bridge()?.getPlatform()
  if (name === 'ios' || name === 'android') return name
  return /iPhone|iPad|iPod/.test(navigator.userAgent) ? 'ios' : 'android'
}

/** On a computer the app is a column as wide as a phone. In styles: `--app-width`. */
export const appWidth = () => (window.innerWidth < 600 ? Math.min(window.innerWidth, 480) : 400)

/** From rpx, of which 750 are the app's width. */
export const toPixels = (units: number) => (units * appWidth()) / 750

/** The font size of `body`, in rpx. */
const BODY_TEXT = 28

/** For the class `fitted`, whose texts keep within their places though the phone shows larger letters. */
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
