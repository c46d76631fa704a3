import { pages, type OpenPage } from '@/platform/pages'

/** Whether a page has a back arrow: on the lowest one it leads home, unless that has a tab bar or ends the app. */
export const hasWayBack = (page: OpenPage) =>
  pages.indexOf(page) > 0 || !(page.window.quit || page.window.hasTabBar)
