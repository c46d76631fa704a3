import type { ActionContext } from 'vuex'
import { storage } from '@/platform/storage'
import { fetchSetting, fetchShareSetting } from '@/common/appSetting'
import { outcomeOf } from '@/common/lostConnection'
import { Arrivals, Newest } from '@/common/newest'
import type { Numeric, TabBar, TabItem } from '@/common/records'
import { getP, post } from '@/common/requests'
import { site } from '@/common/site'
import { isRecord, listOf } from '@/common/values'
import type { State } from './state'

type Context = ActionContext<State, unknown>

interface MenuItem {
  name: string
  linkurl: TabItem['pagePath']
  text: string
  iconPath?: { file_path: string }
  iconactivePath?: { file_path: string }
  order: Numeric
}

interface MenuAnswer {
  checkList: TabBar['checkList']
  menu: { style: TabBar['style']; data: Record<string, MenuItem | null> }
}

interface ThemeAnswer {
  theme_color?: string
  help_color?: string
  auxiliary_color?: string
  extra_theme_color?: string
}

/** The menu in the operator's order, which may leave places empty. */
export const toTabBar = ({ checkList, menu }: MenuAnswer): TabBar => {
  const items = Object.values(menu.data).flatMap((item) => item ?? [])
  const list: TabBar['list'] = new Array(items.length).fill(null)
  for (const item of items) {
    list[Number(item.order) - 1] = {
      name: item.name,
      pagePath: item.linkurl,
      text: item.text,
      iconPath: item.iconPath?.file_path ?? '',
      selectedIconPath: item.iconactivePath?.file_path ?? '',
    }
  }
  return {
    style: menu.style ?? {},
    list: Array.from(list, (item) => item ?? null),
    checkList: Object.values(checkList ?? {}),
  }
}

const colorOr = (fallback: string, color: unknown) => (typeof color === 'string' && color) || fallback

export const themeText = (theme: string, help: string, auxiliary: string, extra: string) =>
  `--theme-color:${theme};--help-color:${help}; --auxiliary-color:${auxiliary}; --extra_theme_color:${extra};`

/** Milliseconds between the attempts. Every one may bring a dialog, so they are few. */
const PAUSES = [3000, 9000, 27000]
const themeRequests = new Newest()
/** Several requests may be under way: the home page asks again with every check of the area. */
const tabBarRequests = new Newest()
const tabBarAnswers = new Arrivals()
/** That of the area which somebody has left: it leads astray in another one, but is better than none. */
let formerBar: TabBar | null = null

export const actions = {
  leaveTabBar({ getters, commit }: Context) {
    formerBar = (getters.getTabBar as TabBar | null | undefined) ?? formerBar
    storage.remove('tabBar')
    commit('setTabbar', null)
  },

  getTabBarData(context: Context, failures = 0) {
    const isNewest = tabBarRequests.next()
    const arrives = tabBarAnswers.next()
    const { aid } = site.info
    const retry = () => {
      const isNeeded = () => isNewest() && (!context.state.tabBar || Boolean(formerBar))
      if (isNeeded() && !context.state.tabBar) context.commit('setTabbar', formerBar)
      if (!isNeeded() || failures >= PAUSES.length) return
      setTimeout(() => {
        if (isNeeded()) context.dispatch('getTabBarData', failures + 1)
      }, PAUSES[failures])
    }
    post<MenuAnswer[]>(
      'diy.Diy/getNavigationMenu',
      {},
      ({ data }) => {
        const [answer] = listOf(data)
        if (!answer?.menu?.data) return retry()
        if (aid !== site.info.aid || !arrives()) return
        const tabBar = toTabBar(answer)
        formerBar = null
        storage.set('tabBar', tabBar)
        context.commit('setTabbar', tabBar)
      },
      retry,
      (report) => {
        if ('errMsg' in report) retry()
      },
    )
  },

  /** Without an answer the usual colours show until one comes. */
  getTheme({ commit, dispatch }: Context, failures = 0) {
    const isNewest = themeRequests.next()
    const colors = { theme: '#FFD940', help: '#FF4444', auxiliary: '#333', extra: '#337A68' }
    post<ThemeAnswer>(
      'diy.Diy/getThemeInfo',
      {},
      ({ data }) => {
        colors.theme = colorOr(colors.theme, data?.theme_color)
        colors.help = colorOr(colors.help, data?.help_color)
        colors.auxiliary = colorOr(colors.auxiliary, data?.auxiliary_color)
        colors.extra = colorOr(colors.extra, data?.extra_theme_color)
      },
      undefined,
      (report) => {
        if (!isNewest()) return
        const isLost = 'errMsg' in report
        if (isLost && failures < PAUSES.length)
          setTimeout(() => dispatch('getTheme', failures + 1), PAUSES[failures])
        const text = themeText(colors.theme, colors.help, colors.auxiliary, colors.extra)
        storage.set('theme', text)
        storage.set('top-color', colors.theme)
        storage.set('auxiliary_color', colors.auxiliary)
        storage.set('extra_theme_color', colors.extra)
        commit('setTheme', text)
        commit('setTopColor', colors.theme)
        commit('setAuxiliaryColor', colors.auxiliary)
        commit('setExtraThemeColor', colors.extra)
      },
    )
  },

  /** True once the newest are here. Where the phone has none of an earlier start, lost ones are asked for again. */
  async getAppSetting({ commit, dispatch, getters }: Context, failures = 0) {
    const askAgain = () => getters.getappSetting || dispatch('getAppSetting', failures + 1)
    const setting = await fetchSetting(getP, { edition: site.info.edition }).catch((failure) => {
      const isLost = outcomeOf(failure) === 'unknown' && !getters.getappSetting
      if (isLost && failures < PAUSES.length) setTimeout(askAgain, PAUSES[failures])
      return null
    })
    // While the platform is closed a notice comes in place of the settings. Stored, it would be taken for settings
    // at every start.
    if (!isRecord(setting) || !Object.keys(setting).length || setting.switch) return false
    commit('setAppSetting', setting)
    storage.set('appSetting', setting)
    return true
  },

  async getShareSetting({ commit }: Context) {
    const setting = await fetchShareSetting(getP).catch(() => undefined)
    if (setting) commit('setShareSetting', setting)
  },
}
