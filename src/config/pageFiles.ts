import type { Component } from 'vue'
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

/** Which pages are fetched in advance when a page opens. */
const preloadRules: Record<string, string> = {
  [HOME]: 'pages/subPages/goods/index',
  'pages/subPages/business/index': 'pages/subPages/withdraw',
  'pages/subPages/dealer/index/index': 'pages/subPages/withdraw',
  'pages/subPages/goods/index/index': 'pages/subPages/bonus',
  'pages/mainPages/user/index': 'pages/subPages/balance',
} satisfies Partial<Record<PageRoute, string>>

const whenIdle = (run: () => void) => {
  if (typeof requestIdleCallback === 'function') requestIdleCallback(run, { timeout: 5000 })
  else setTimeout(run, 2000)
}

export const preloadFor = (route: string) => {
  const folder = preloadRules[route]
  if (!folder) return
  whenIdle(async () => {
    const files = await fetchList().catch(() => ({}))
    for (const file of Object.keys(files)) {
      if (file.startsWith(`../${folder}/`)) loadPage(file.slice(3, -4)).catch(() => undefined)
    }
  })
}
