import { HOME } from '@/config/pageTable'
import { isFromOutside } from './entrance'
import { readAddress } from './routes'

/** The browser's history follows the page stack, an entry for each page. Here is what the stack does in its turn. */
export interface Stack {
  depth(): number
  topUrl(): string
  /** From the only page the way leads out of the app. */
  endsHere(): boolean
  /** True when something over the page, or the page itself, has used the back key. */
  useBackKey(): boolean
  open(url: string): void
  close(count: number): void
  openAlone(url: string): void
}

/** Lies with each history entry: its place, and the route's own text, which the address bar would escape. */
interface Place {
  at: number
  url: string
  isBrought: boolean
}

const isPlace = (state: unknown): state is Place =>
  typeof state === 'object' && state !== null && 'at' in state && 'url' in state

let stack: Stack
/** Where the browser stands. */
let at = 0
/** Up to here the browser knows pages that were open before the app was reloaded. */
let known = 0
/** Browsers keep 50 entries and forget the oldest: deeper pages share the last of these. */
const DEEPEST = 40
/** How many pages opened on it after the first one. */
let sharing = 0
/** A move of our own that the browser has not made yet; a person may press the back key before it does. */
let ownMove: { steps: number; arrive: () => void } | null = null
/** Moves wait for each other: the browser takes its time to go back. */
let moves: Promise<void> = Promise.resolve()

const move = (step: () => void | Promise<void>) => {
  // Browsers refuse when the history changes too often; later moves go on.
  moves = moves.then(step).catch(console.error)
}

const placeOf = (url: string): Place => ({ at, url, isBrought: isFromOutside({ url }) })

/** Another page is open on top. */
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

/** The page on top is another one, or has another address. */
export const replaceEntry = (url: string) => move(() => write(url))

interface Navigation {
  currentEntry: { index: number }
  entries(): { key: string }[]
  traverseTo(key: string): Record<'committed' | 'finished', Promise<unknown>>
}

const findNavigation = () => (window as { navigation?: Navigation }).navigation

/** How many the browser had with our last one: a framed web page that people read on in adds its own. */
let entries = 0
const countFramed = () => Math.max(0, history.length - entries)

/**
 * Newer browsers can skip the entries of a frame. Without any, steps are counted: a press of the back key that the browser
 * has not made yet still counts then.
 */
const go = (steps: number) => {
  const navigation = countFramed() ? findNavigation() : undefined
  const entry = navigation?.entries()[navigation.currentEntry.index + steps]
  if (!navigation || !entry) return history.go(steps)
  const { committed, finished } = navigation.traverseTo(entry.key)
  // Whether it has come so far, the browser tells by `popstate`.
  for (const outcome of [committed, finished]) outcome.catch(() => undefined)
}

/** So many pages on, or back when it is below 0. */
export const travel = (count: number) =>
  move(() => {
    const shared = Math.min(sharing, Math.max(0, -count))
    const steps = count + shared
    sharing -= shared
    if (!steps) return shared ? replaceEntry(stack.topUrl()) : undefined
    return new Promise((resolve) => {
      // An older browser first goes back within the frame, and says nothing of it; the first step may be lost with the frame.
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
    // Somebody typed an address: it opens alone.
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
  // Below the first page lies only the app's own first entry: from home the way leads out.
  if (steps < 0 && at === 0 && stack.endsHere()) return history.back()
  if (steps === 1) return stack.open(state.url)
  if (!steps) return
  stack.openAlone(state.url)
  // Back at the app's own first entry: the next page too needs one below it.
  if (at === 0) addEntry(stack.topUrl())
}

/** Opens a page from before the reload, so many steps back; false when the browser knows none. */
export const reopenEarlier = (steps: number) => {
  if (at <= 1 || at > known) return false
  travel(-Math.min(steps, at - 1))
  move(() => {
    if (isPlace(history.state)) stack.openAlone(history.state.url)
  })
  return true
}

/** The way back no longer leads to pages from before the reload. */
export const forgetEarlier = () => {
  known = 0
}

/** Gives the address at which the browser stands. */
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

/** One entry lies below that of the first page, so that the back key can close a pop-up or lead home. */
export const enterFirst = (url: string) => (at === 0 ? addEntry(url) : replaceEntry(url))

export const stopHistory = () => window.removeEventListener('popstate', onMove)
