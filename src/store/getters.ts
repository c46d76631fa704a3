import { storage } from '@/platform/storage'
import type { AppSetting, TabBar } from '@/common/records'
import { withDefaults } from './mutations'
import type { State } from './state'

/** Until the launch has its answers, readers get what the previous run stored. */
const restored = <Key extends keyof State>(
  state: State,
  key: Key,
  storedAs: string,
  prepare = (value: unknown) => value,
) => {
  if (!state[key]) {
    const stored = storage.get(storedAs)
    if (stored) state[key] = prepare(stored) as State[Key]
  }
  return state[key]
}

export const getters = {
  getUserInfoData: (state: State) => state.userInfo,
  getappSetting: (state: State) =>
    restored(state, 'appSetting', 'appSetting', (setting) => withDefaults(setting as AppSetting)),
  getTabBar: (state: State): TabBar | null => restored(state, 'tabBar', 'tabBar'),
  getTheme: (state: State) => restored(state, 'theme', 'theme') || '',
  getTopColor: (state: State) => restored(state, 'topColor', 'top-color'),
  getAuxiliaryColor: (state: State) => restored(state, 'auxiliaryColor', 'auxiliary_color'),
  getExtraThemeColor: (state: State) => restored(state, 'extraThemeColor', 'extra_theme_color'),
  /** The share settings of one kind: every key that holds the prefix, less its first word. */
  getSingleShare: (state: State) => (prefix: string) => {
    if (!state.shareSetting) return undefined
    const entries = Object.entries(state.shareSetting).filter(([key]) => key.includes(prefix))
    return Object.fromEntries(entries.map(([key, value]) => [key.split('_').slice(1).join('_'), value]))
  },
}
