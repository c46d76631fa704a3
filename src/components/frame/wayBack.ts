import { pages, type OpenPage } from '@/platform/pages'
import { store } from '@/store'

export const showsTabBar = ({ route }: OpenPage) =>
  Boolean(store.getters.getTabBar?.checkList?.some(({ path }) => path === route))

/** Whether a page shows a way back: an only page leads home, unless the way ends there or the tab bar shows. */
export const hasWayBack = (page: OpenPage) =>
  pages.indexOf(page) > 0 || (!page.window.quit && !showsTabBar(page))
