/** Brings what a fresh clone lacks. It runs before any package is there, so it is plain JavaScript. */
import { execFileSync, spawnSync } from 'node:child_process'
import { accessSync, constants, existsSync, readFileSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { parseEnv } from 'node:util'

export const root = fileURLToPath(new URL('..', import.meta.url))

/** Ends with one sentence that tells the person what to do. */
export const stop = (sentence) => {
  console.error(`\n${sentence}\n`)
  process.exit(1)
}

const run = (command, args, env = {}) =>
  spawnSync(command, args, {
    cwd: root,
    stdio: ['ignore', 'inherit', 'inherit'],
    shell: process.platform === 'win32',
    env: { ...process.env, ...env },
  }).status === 0

const readPackages = (file) => JSON.parse(readFileSync(join(root, file), 'utf8')).packages

/** Whether every package is there in the version that the lock file names. */
const arePackagesCurrent = () => {
  try {
    const installed = readPackages('node_modules/.package-lock.json')
    return Object.entries(readPackages('package-lock.json')).every(([place, { version, optional }]) => {
      if (!place) return true
      return place in installed ? installed[place].version === version : optional
    })
  } catch {
    return false
  }
}

export const installPackages = () => {
  if (arePackagesCurrent()) return
  console.log('Installing packages …')
  // In containers npm often leaves out what only building takes.
  if (!run('npm', ['install', '--no-save', '--include=dev', '--loglevel=error'])) {
    stop('The packages could not be installed: npm tells above why. Then try again.')
  }
}

const isProgram = (file) => {
  try {
    accessSync(file, constants.X_OK)
    return true
  } catch {
    return false
  }
}

/** The one that comes first draws no windows: with it the tests take a third less time. */
const HEADLESS = 'chromium-headless-shell'
const PROGRAMS = [
  HEADLESS,
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'microsoft-edge',
]

const browserPlaces = () => {
  const {
    PATH = '',
    PROGRAMFILES = '',
    'PROGRAMFILES(X86)': programs86 = '',
    LOCALAPPDATA = '',
  } = process.env
  const folders = PATH.split(delimiter)
  const onPath = PROGRAMS.flatMap((name) => folders.map((folder) => join(folder, name)))
  const onMac = ['Google Chrome', 'Chromium', 'Microsoft Edge'].map(
    (name) => `/Applications/${name}.app/Contents/MacOS/${name}`,
  )
  const onWindows = [PROGRAMFILES, programs86, LOCALAPPDATA].flatMap((folder) => [
    join(folder, 'Google/Chrome/Application/chrome.exe'),
    join(folder, 'Microsoft/Edge/Application/msedge.exe'),
  ])
  return [...onPath, ...onMac, ...onWindows]
}

const readSettings = () => {
  const file = join(root, '.env.local')
  return { ...(existsSync(file) && parseEnv(readFileSync(file, 'utf8'))), ...process.env }
}

/** The program named by CHROME_PATH, or the first Chromium that the machine has. */
export const findBrowser = () => {
  const { CHROME_PATH } = readSettings()
  if (!CHROME_PATH) return browserPlaces().find(isProgram)
  if (isProgram(CHROME_PATH)) return CHROME_PATH
  return stop(`CHROME_PATH names no program: ${CHROME_PATH}`)
}

const isDebian = () =>
  existsSync('/etc/debian_version') && /^ID=debian$/m.test(readFileSync('/etc/os-release', 'utf8'))

const hasDebianPackage = (name) => {
  try {
    return execFileSync('dpkg-query', ['-W', '-f', '${Status}', name], { stdio: 'pipe' }).includes(
      'ok installed',
    )
  } catch {
    return false
  }
}

/** Without the font, Chinese texts show as boxes. */
const installFromDebian = () => {
  const wanted = findBrowser() ? ['fonts-noto-cjk'] : [HEADLESS, 'fonts-noto-cjk']
  const missing = wanted.filter((name) => !hasDebianPackage(name))
  if (!missing.length) return
  console.log(`Installing ${missing.join(' and ')} …`)
  const quiet = { DEBIAN_FRONTEND: 'noninteractive' }
  run('apt-get', ['-qq', 'update'], quiet)
  run('apt-get', ['-qq', 'install', '-y', '--no-install-recommends', ...missing], quiet)
}

export const installBrowser = () => {
  if (process.getuid?.() === 0 && isDebian()) installFromDebian()
  return (
    findBrowser() ??
    stop('This needs a browser: install Chromium or Google Chrome, or name its program in CHROME_PATH.')
  )
}

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  installPackages()
  installBrowser()
}
