import TestPage from './TestPage.vue'

/** Takes the place of `src/config/pageFiles.ts`: every route of the page table opens the test page. */
export const loadedPage = () => undefined
export const loadPage = async () => TestPage
export const preloadFor = () => undefined
