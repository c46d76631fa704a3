import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'

/** The systems that a project is made for. */
export interface Levels {
  minSdk: number
  compileSdk: number
  ios: number
}

const numberIn = (text: string, pattern: RegExp) => Number(pattern.exec(text)?.[1] ?? 0)

/**
 * The levels that a package's own build files ask for: the last number of each line. Where the project names a level,
 * the build takes that instead, and doesn't say if it is too low.
 */
export const readLevels = (gradle: string, podspec: string): Levels => ({
  minSdk: numberIn(gradle, /minSdk[^\n]*\D(\d+)\s*$/m),
  compileSdk: numberIn(gradle, /compileSdk[^\n]*\D(\d+)\s*$/m),
  ios: numberIn(podspec, /deployment_target\s*=\s*['"]([\d.]+)/),
})

const NAMES: Record<keyof Levels, string> = {
  minSdk: 'Android SDK level',
  compileSdk: 'compile SDK level',
  ios: 'iOS version',
}

export const faultsOf = (name: string, needed: Partial<Levels>, project: Levels) =>
  (Object.keys(needed) as (keyof Levels)[])
    .filter((key) => needed[key]! > project[key])
    .map((key) => `${name} needs ${NAMES[key]} ${needed[key]}; the project has ${project[key]}.`)

const readIn = (folder: string, file: string | undefined) =>
  file && existsSync(join(folder, file)) ? readFileSync(join(folder, file), 'utf8') : ''

/** One sentence for each package that asks for newer systems than the project is made for. */
export const checkPackages = (folders: string[], platform: 'android' | 'ios', project: Levels) =>
  folders.flatMap((folder) => {
    const gradle = readIn(folder, 'android/build.gradle') || readIn(folder, 'capacitor/build.gradle')
    const podspec = readIn(
      folder,
      readdirSync(folder).find((name) => name.endsWith('.podspec')),
    )
    const { ios, ...android } = readLevels(gradle, podspec)
    const { name } = JSON.parse(readIn(folder, 'package.json')) as { name: string }
    return faultsOf(name, platform === 'ios' ? { ios } : android, project)
  })
