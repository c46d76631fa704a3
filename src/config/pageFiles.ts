import type { Component } from 'vue'
import { pause } from '@/common/timing'
import { layers } from '@/platform/dialogs'
import { startAgainForNewBuild } from '@/platform/newBuild'
import type { PageFile } from './pageList'
import { HOME, type PageRoute } from './pageTable'

const home = import.meta.glob<PageFile>('../pages/mainPages/index/index.vue')

const loaded = new Map<string, Component>()

let underway = 0

// Some of the app's code can't be fetched. That of a page is left to `PageFrame`, which tells the person; if it was
// only fetched in advance, nobody has to know.
window.addEventListener('vite:preloadError', () => {
  if (!underway) startAgainForNewBuild()
})

// WebKit remembers a failed preload even after the app has started again, and asks for that file no more: the pages
// that need it would never open. It forgets once the file is fetched in another way, even if that fails too.
document.addEventListener(
  'error',
  ({ target }) => {
    if (target instanceof HTMLLinkElement && target.rel === 'modulepreload')
      fetch(target.href).catch(() => {})
  },
  true,
)

let list: Record<string, () => Promise<PageFile>> | undefined

/** The list of all pages is long, and a start at the home page needs none of it. */
const fetchList = async () => {
  underway += 1
  try {
    list = (await import('./pageList')).files
    return list
  } finally {
    underway -= 1
  }
}

/** The page of a route when its code is here already, so that it shows without a blank frame. */
export const loadedPage = (route: string) => loaded.get(route)

/** Nothing for a route whose page is not built yet; rejects when the code can't be fetched. */
export const loadPage = async (route: string): Promise<Component | undefined> => {
  underway += 1
  try {
    // If the list is here, nothing is awaited: the page's code would wait until its empty frame has been drawn.
    const files = route === HOME ? home : (list ?? (await fetchList()))
    const loader = files[`../${route}.vue`]
    if (!loader) return undefined
    const { default: page } = await loader()
    loaded.set(route, page)
    return page
  } finally {
    underway -= 1
  }
}

/** Which pages are fetched in advance when a page opens: those whose routes begin so, the first ones first. */
const preloadRules: Record<string, string[]> = {
  [HOME]: ['pages/subPages/goods/index/', 'pages/mainPages/user/index', 'pages/mainPages/order/index'],
  'pages/subPages/business/index': ['pages/subPages/withdraw/'],
  'pages/subPages/dealer/index/index': ['pages/subPages/withdraw/'],
  'pages/subPages/goods/index/index': [
    'pages/subPages/bonus/',
    'pages/subPages/flow/checkout',
    'pages/subPages/store/index',
  ],
  'pages/mainPages/user/index': ['pages/subPages/balance/'],
} satisfies Partial<Record<PageRoute, string[]>>

const whenIdle = () =>
  new Promise<unknown>((resolve) => {
    if (typeof requestIdleCallback === 'function') requestIdleCallback(resolve, { timeout: 5000 })
    // Safari doesn't tell.
    else setTimeout(resolve, 500)
  })

/** Somebody is waiting for an answer or a picture. */
const isLineTaken = () =>
  layers.busy || [...document.images].some(({ loading, complete }) => loading !== 'lazy' && !complete)

export const preloadFor = async (route: string) => {
  const starts = preloadRules[route]
  if (!starts) return
  await whenIdle()
  try {
    const files = Object.keys(await fetchList())
    for (const file of starts.flatMap((start) => files.filter((name) => name.startsWith(`../${start}`)))) {
      await loadPage(file.slice(3, -4))
      // Many go on to the first page before all pictures are here. For the others no picture has to wait.
      do await pause(200)
      while (isLineTaken())
      await whenIdle()
    }
  } catch {
    // Whoever opens the page asks for it again.
  }
}
