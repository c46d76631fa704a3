import { hasPlugin, isPhone } from './system'

/**
 * The local store: read and written at once. A browser keeps it in `localStorage`; the phone's own store,
 * which the system does not clear when space runs short, is read once before the app starts.
 *
 * Here lies what the phone has stored, and in a browser what it would not take. As texts: whoever reads a record
 * gets one of his own.
 */
const texts = new Map<string, string>()
const PREFIX = 'tovalen.'

const decode = (text: string | null | undefined): unknown => {
  if (typeof text !== 'string') return undefined
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

/** Only the module: awaited by itself, a phone plugin is asked for a method "then" and never answers. */
const phoneStores = () => import('./phoneStores')
type PhoneStores = Awaited<ReturnType<typeof phoneStores>>

/** Writes to the phone's stores one after another, so that the last value written is the one that stays. */
let writing: Promise<unknown> = Promise.resolve()
const onPhone = (write: (stores: PhoneStores) => Promise<unknown>) => {
  writing = writing.then(async () => write(await phoneStores())).catch(() => undefined)
}

/** The token of the login: in the keychain where there is one. The other store then only knows that it lies there. */
const TOKEN = 'token'
const IN_KEYCHAIN = ''

const hasKeychain = () => hasPlugin('Keychain')

const writeToPhone = (key: string, text: string) =>
  onPhone(async ({ Preferences, Keychain }) => {
    const keep = () =>
      Keychain.writeToken({ value: text }).then(
        () => true,
        () => false,
      )
    const isKept = key === TOKEN && hasKeychain() && (await keep())
    await Preferences.set({ key, value: isKept ? IN_KEYCHAIN : text })
  })

const dropToken = async ({ Keychain }: PhoneStores) => {
  if (hasKeychain()) await Keychain.removeToken().catch(() => undefined)
}

export const openStorage = async () => {
  if (!isPhone()) return
  try {
    const { Preferences, Keychain } = await phoneStores()
    const kept = hasKeychain() ? Keychain.readToken().catch(() => ({ value: undefined })) : undefined
    const { keys } = await Preferences.keys()
    await Promise.all(keys.map(async (key) => texts.set(key, (await Preferences.get({ key })).value ?? '')))
    const token = texts.get(TOKEN)
    // The keychain outlives the app: without a word in the other store its token is of an app that was removed.
    if (!kept || token === undefined) return
    if (token === IN_KEYCHAIN) texts.set(TOKEN, (await kept).value ?? '')
    // An older version has left it among the rest.
    else writeToPhone(TOKEN, token)
  } catch (error) {
    // An app that has forgotten is better than one that does not start.
    console.error(error)
  }
}

/** The way back from a login: each browser tab has its own. */
const OF_THE_TAB = ['currentPage', 'isLogining']
const shelf = (key: string) => (OF_THE_TAB.includes(key) ? sessionStorage : localStorage)

const readBrowser = (key: string) => {
  try {
    return shelf(key).getItem(PREFIX + key)
  } catch {
    return null
  }
}

const writeBrowser = (key: string, text: string) => {
  shelf(key).setItem(PREFIX + key, text)
  texts.delete(key)
}

/** Large, and fetched again at every start. The running app finds them in `texts`. */
const makeRoom = () => {
  for (const key of ['appSetting', 'tabBar', 'theme']) {
    const text = readBrowser(key)
    if (text !== null && !texts.has(key)) texts.set(key, text)
    localStorage.removeItem(PREFIX + key)
  }
}

export const storage = {
  get<T = unknown>(key: string): T | undefined {
    const text = texts.get(key) ?? (isPhone() ? null : readBrowser(key))
    return decode(text) as T | undefined
  },
  set(key: string, value: unknown) {
    if (value === undefined) return this.remove(key)
    const text = JSON.stringify(value)
    texts.set(key, text)
    if (isPhone()) return writeToPhone(key, text)
    try {
      writeBrowser(key, text)
    } catch {
      try {
        makeRoom()
        writeBrowser(key, text)
      } catch {
        // A full or forbidden store: the value lives as long as the app.
      }
    }
  },
  remove(key: string) {
    texts.delete(key)
    if (isPhone())
      return onPhone(async (stores) => {
        if (key === TOKEN) await dropToken(stores)
        await stores.Preferences.remove({ key })
      })
    try {
      shelf(key).removeItem(PREFIX + key)
    } catch {
      // Nothing is stored where nothing may be.
    }
  },
  /** `act` runs once another window of the browser has written or removed it. */
  follow(key: string, act: () => void) {
    window.addEventListener('storage', (event) => {
      if (event.key === PREFIX + key) act()
    })
  },
  clear() {
    texts.clear()
    if (isPhone())
      return onPhone(async (stores) => {
        await dropToken(stores)
        await stores.Preferences.clear()
      })
    try {
      for (const shelf of [localStorage, sessionStorage])
        for (const key of Object.keys(shelf)) if (key.startsWith(PREFIX)) shelf.removeItem(key)
    } catch {
      // As above.
    }
  },
}
