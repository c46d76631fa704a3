import { pages, type OpenPage } from '@/platform/pages'

/** Whether a page shows a way back: an only page leads home, unless the way ends there or a tab bar leads on. */
export const hasWayBack = (page: OpenPage) =>
  pages.indexOf(page) > 0 || !(page.window.quit || page.window.hasTabBar)
