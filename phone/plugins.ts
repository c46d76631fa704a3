import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { root } from '../scripts/setup.js'

export type Platform = 'android' | 'ios'

interface Package {
  dependencies: Record<string, string>
  capacitor?: Partial<Record<Platform, object>>
}

const readPackage = (folder: string) =>
  JSON.parse(readFileSync(join(folder, 'package.json'), 'utf8')) as Package

/** Plugins of our own, each in a folder beside this file. */
export const ownPlugins: Record<string, string> = {
  'tovalen-alipay': 'alipay',
  'tovalen-keychain': 'keychain',
}

/** What the phone projects find in their `package.json`. */
export const packages: Record<string, string> = {
  ...readPackage(root).dependencies,
  ...Object.fromEntries(Object.entries(ownPlugins).map(([name, folder]) => [name, `file:../${folder}`])),
}

export const folderOf = (name: string) =>
  ownPlugins[name] ? join(root, 'phone', ownPlugins[name]) : join(root, 'node_modules', name)

/** Each scanner is left out where it would raise the oldest system that the app runs on. */
const SCANNERS: Record<Platform, string> = {
  android: '@capacitor-mlkit/barcode-scanning',
  ios: '@capacitor/barcode-scanner',
}

/** The plugins of a platform, by name. */
export const pluginsOf = (platform: Platform, { hasPush }: { hasPush: boolean }) =>
  Object.keys(packages).filter((name) => {
    if (Object.values(SCANNERS).includes(name)) return name === SCANNERS[platform]
    // Without its settings file the push service ends an Android app when it starts.
    if (platform === 'android' && name === '@capacitor/push-notifications') return hasPush
    return existsSync(folderOf(name)) && Boolean(readPackage(folderOf(name)).capacitor?.[platform])
  })
