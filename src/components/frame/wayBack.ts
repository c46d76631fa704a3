import { pages, type OpenPage } from '@/platform/pages'
import { store } from '@/store'

/** Whether a page shows a way back: an only page leads home, unless the way ends there or the tab bar shows. */
export const hasWayBack = (page: OpenPage) =>
  pages.indexOf(page) > 0 ||
  (!page.window.quit && !store.getters.getTabBar?.checkList?.some(({ path }) => path === page.route))
