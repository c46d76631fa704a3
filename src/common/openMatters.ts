import { storage } from '@/platform/storage'

/**
 * `sent` until the answer comes. `done`: records from before don't show it yet. `unclear`: no answer came. `paid`: the
 * provider has the money, and the back end hasn't heard of it.
 */
export type State = 'sent' | 'done' | 'unclear' | 'paid'

/** How the last try of somebody stands that costs something or can be made only once. */
export interface OpenMatter {
  person: string
  matter: string
  state: State
  /** Since when. */
  time: number
  guess: string
  isCostly: boolean
}

const KEY = 'openMatters'
const FORGOTTEN = 7 * 24 * 3600 * 1000

const readAll = () => storage.get<OpenMatter[]>(KEY) ?? []

/** A payment stays open whatever else is done about the same: an order that may be paid can be cancelled. */
export const keyOf = ({ person, matter, isCostly }: Pick<OpenMatter, 'person' | 'matter' | 'isCostly'>) =>
  [person, matter, isCostly].join()

/** Kept on the phone, since people restart what hangs. */
export const openMatters = {
  find: (key: string) => readAll().find((one) => keyOf(one) === key),
  put(open: OpenMatter) {
    const key = keyOf(open)
    const others = readAll().filter((one) => keyOf(one) !== key && Date.now() - one.time < FORGOTTEN)
    storage.set(KEY, [...others, open])
  },
  remove(key: string) {
    const all = readAll()
    const others = all.filter((one) => keyOf(one) !== key)
    if (others.length < all.length) storage.set(KEY, others)
  },
}
