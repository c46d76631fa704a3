import type { Component } from 'vue'
import { startAgainForNewBuild } from '@/platform/newBuild'
import { HOME } from './pageTable'

type Loader = () => Promise<{ default: Component }>

const files = import.meta.glob<{ default: Component }>([
  '../pages/**/*.vue',
  '!../pages/**/components/**',
  '!../pages/mainPages/index/index.vue',
]) as Record<string, Loader>

/** The home page comes with the app: nearly everybody sees it first, and it lies behind every other page. */
const home = import.meta.glob<Component>('../pages/mainPages/index/index.vue', {
  eager: true,
  import: 'default',
})

const loaded = new Map(Object.values(home).map((page) => [HOME, page]))

let underway = 0

// Whoever opens a page hears of its missing code himself, and what is fetched in advance may wait.
window.addEventListener('vite:preloadError', () => {
  if (!underway) startAgainForNewBuild()
})

/** The page of a route when its code is here already, so that it shows without a blank frame. */
export const loadedPage = (route: string) => loaded.get(route)

/** Nothing for a route whose page is not built yet; rejects when the code can't be fetched. */
export const loadPage = async (route: string): Promise<Component | undefined> => {
  const loader = files[`../${route}.vue`]
  if (!loader) return undefined
  underway += 1
  try {
    const { default: page } = await loader()
    loaded.set(route, page)
    return page
  } finally {
    underway -= 1
  }
}

/** Which pages are fetched in advance when a page opens. */
const preloadRules: Record<string, string> = {
  [HOME]: 'pages/subPages/goods/index',
  'pages/subPages/business/index': 'pages/subPages/withdraw',
  'pages/subPages/dealer/index/index': 'pages/subPages/withdraw',
  'pages/subPages/goods/index/index': 'pages/subPages/bonus',
  'pages/mainPages/user/index': 'pages/subPages/balance',
}

const whenIdle = (run: () => void) => {
  if (typeof requestIdleCallback === 'function') requestIdleCallback(run, { timeout: 5000 })
  else setTimeout(run, 2000)
}

export const preloadFor = (route: string) => {
  const folder = preloadRules[route]
  if (!folder) return
  whenIdle(() => {
    for (const file of Object.keys(files)) {
      if (file.startsWith(`../${folder}/`)) loadPage(file.slice(3, -4)).catch(() => undefined)
    }
  })
}
