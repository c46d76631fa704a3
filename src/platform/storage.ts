import { isPhone } from './system'

/**
 * The local store: read and written at once. A browser keeps it in `localStorage`; the phone's own store,
 * which the system does not clear when space runs short, is read once before the app starts.
 */
const records = new Map<string, unknown>()
const PREFIX = 'tovalen.'

const decode = (text: string | null): unknown => {
  if (text === null) return undefined
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

const preferences = async () => (await import('@capacitor/preferences')).Preferences

/** Writes to the phone's store one after another, so that the last value written is the one that stays. */
let writing: Promise<unknown> = Promise.resolve()
const onPhone = (write: (store: Awaited<ReturnType<typeof preferences>>) => Promise<unknown>) => {
  writing = writing.then(async () => write(await preferences())).catch(() => undefined)
}

export const openStorage = async () => {
  if (!isPhone()) return
  const store = await preferences()
  const { keys } = await store.keys()
  for (const key of keys) records.set(key, decode((await store.get({ key })).value))
}

export const storage = {
  get<T = unknown>(key: string): T | undefined {
    if (isPhone()) return records.get(key) as T | undefined
    try {
      return decode(localStorage.getItem(PREFIX + key)) as T | undefined
    } catch {
      return records.get(key) as T | undefined
    }
  },
  set(key: string, value: unknown) {
    if (value === undefined) return this.remove(key)
    // A copy, as a store on disk would give it back.
    const text = JSON.stringify(value)
    records.set(key, JSON.parse(text))
    if (isPhone()) return onPhone((store) => store.set({ key, value: text }))
    try {
      localStorage.setItem(PREFIX + key, text)
    } catch {
      // A full or forbidden store: the value lives as long as the app.
    }
  },
  remove(key: string) {
    records.delete(key)
    if (isPhone()) return onPhone((store) => store.remove({ key }))
    try {
      localStorage.removeItem(PREFIX + key)
    } catch {
      // Nothing is stored where nothing may be.
    }
  },
  clear() {
    records.clear()
    if (isPhone()) return onPhone((store) => store.clear())
    try {
      for (const key of Object.keys(localStorage)) if (key.startsWith(PREFIX)) localStorage.removeItem(key)
    } catch {
      // As above.
    }
  },
}
