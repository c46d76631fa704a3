import { HOME } from '@/config/pageTable'
import { isFromOutside } from './entrance'
import { readAddress } from './routes'

/** The browser's history has an entry for each open page. When the person moves in it, these are called. */
export interface Stack {
  depth(): number
  topUrl(): string
  /** The back key leaves the app here. */
  endsHere(): boolean
  /** True if the page has used the back key itself, to close a popup for example. */
  useBackKey(): boolean
  open(url: string): void
  close(count: number): void
  openAlone(url: string): void
}

/** Stored with each history entry. `url` is the route as it was written: the address bar escapes it. */
interface Place {
  at: number
  url: string
  isBrought: boolean
}

const isPlace = (state: unknown): state is Place =>
  typeof state === 'object' && state !== null && 'at' in state && 'url' in state

let stack: Stack
/** The number of the entry that is shown. */
let at = 0
/** Entries up to this one are from before the last reload; their pages can be opened again. */
let known = 0
/** Browsers keep only 50 entries. Pages above this number share one. */
const DEEPEST = 40
/** How many pages share the last entry, besides its first one. */
let sharing = 0
/** The app has told the browser to go back, which takes a moment; the person may press the back key meanwhile. */
let ownMove: { steps: number; arrive: () => void } | null = null
/** One move at a time. */
let moves: Promise<void> = Promise.resolve()

const move = (step: () => void | Promise<void>) => {
  // Browsers refuse a move when too many come in a short time. The next ones must go on all the same.
  moves = moves.then(step).catch(console.error)
}

const placeOf = (url: string): Place => ({ at, url, isBrought: isFromOutside({ url }) })

export const addEntry = (url: string) =>
  move(() => {
    if (at >= DEEPEST) {
      sharing += 1
      return write(url)
    }
    at += 1
    history.pushState(placeOf(url), '', `#/${url}`)
    entries = history.length
  })

const write = (url: string) => history.replaceState(placeOf(url), '', `#/${url}`)

export const replaceEntry = (url: string) => move(() => write(url))

interface Navigation {
  currentEntry: { index: number }
  entries(): { key: string }[]
  traverseTo(key: string): Record<'committed' | 'finished', Promise<unknown>>
}

const findNavigation = () => (window as { navigation?: Navigation }).navigation

/** How long the history was with our last entry. Web pages in frames add their own when people read on. */
let entries = 0
const countFramed = () => Math.max(0, history.length - entries)

/** Newer browsers can go to a certain entry, and so past those of a frame. */
const go = (steps: number) => {
  const navigation = countFramed() ? findNavigation() : undefined
  const entry = navigation?.entries()[navigation.currentEntry.index + steps]
  if (!navigation || !entry) return history.go(steps)
  const { committed, finished } = navigation.traverseTo(entry.key)
  // `popstate` tells when it has arrived; these promises also fail when the person goes on in between.
  for (const outcome of [committed, finished]) outcome.catch(() => undefined)
}

/** Pages to go on, or back if `count` is negative. */
export const travel = (count: number) =>
  move(() => {
    const shared = Math.min(sharing, Math.max(0, -count))
    const steps = count + shared
    sharing -= shared
    if (!steps) return shared ? replaceEntry(stack.topUrl()) : undefined
    return new Promise((resolve) => {
      // An older browser first goes back through the frame's entries, without `popstate`: more steps are needed then.
      const isFramed = steps < 0 && countFramed() > 0 && !findNavigation()
      let more = isFramed ? countFramed() + 1 : 0
      const arrive = () => {
        clearInterval(timer)
        ownMove = null
        resolve()
      }
      const timer = setInterval(() => (more-- > 0 ? history.back() : arrive()), isFramed ? 300 : 1000)
      ownMove = { steps, arrive }
      go(steps)
    })
  })

const onMove = ({ state }: PopStateEvent) => {
  if (!isPlace(state)) {
    // Somebody has typed an address.
    at += 1
    sharing = 0
    entries = history.length
    return stack.openAlone(readAddress(location.hash) || HOME)
  }
  let steps = state.at - at
  at = state.at
  if (ownMove && Math.sign(ownMove.steps) === Math.sign(steps)) {
    steps -= ownMove.steps
    ownMove.arrive()
  }
  if (steps === -1 && stack.useBackKey()) return travel(1)
  if (steps === -1 && sharing) {
    sharing -= 1
    stack.close(1)
    travel(1)
    return replaceEntry(stack.topUrl())
  }
  if (steps < 0) {
    steps -= sharing
    sharing = 0
  }
  if (steps < 0 && -steps < stack.depth()) return stack.close(-steps)
  // Below the first page is only the entry with which the app began, which has no page.
  if (steps < 0 && at === 0 && stack.endsHere()) return history.back()
  if (steps === 1) return stack.open(state.url)
  if (!steps) return
  stack.openAlone(state.url)
  // The same entry: without another one above it, the next press of the back key would leave the app.
  if (at === 0) addEntry(stack.topUrl())
}

/** Goes back to a page from before the last reload; false if there is none. */
export const reopenEarlier = (steps: number) => {
  if (at <= 1 || at > known) return false
  travel(-Math.min(steps, at - 1))
  move(() => {
    if (isPlace(history.state)) stack.openAlone(history.state.url)
  })
  return true
}

export const forgetEarlier = () => {
  known = 0
}

/** Gives the route in the address bar. */
export const startHistory = (follower: Stack) => {
  stack = follower
  entries = history.length
  window.addEventListener('popstate', onMove)
  const { state } = history
  if (!isPlace(state)) {
    const asked = readAddress(location.hash)
    replaceEntry(HOME)
    return asked
  }
  known = at = state.at
  return state.url
}

/** The first page gets an entry below its own: so the back key reaches the app, to close a popup or lead home. */
export const enterFirst = (url: string) => (at === 0 ? addEntry(url) : replaceEntry(url))

export const stopHistory = () => window.removeEventListener('popstate', onMove)
