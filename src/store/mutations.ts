import { storage } from '@/platform/storage'
import { readSystemInfo } from '@/platform/system'
import type { AppSetting, Numeric, PendingPayment, TabBar, UserAnswer, UserInfo } from '@/common/records'
import { isRecord } from '@/common/values'
import type { State } from './state'

type Name = keyof State

const set =
  <Key extends Name>(key: Key) =>
  (state: State, value: State[Key]) => {
    state[key] = value
  }

/** Groups of settings: if the operator has set nothing in one, the back end may send a list or a text for it. */
const GROUPS = ['balance', 'card', 'coupon', 'diy_font', 'member'] as const

/** The values that the app counts on whenever it has a setting at all. */
export const withDefaults = (setting: AppSetting | null): AppSetting | null => {
  if (!setting || !isRecord(setting as unknown)) return null
  for (const name of GROUPS) if (!isRecord(setting[name])) delete setting[name]
  setting.currency = '¥'
  if (setting.balance) {
    setting.balance.balance_str ||= '余额'
    setting.balance.integral_str ||= '积分'
  }
  return setting
}

export const mutations = {
  userInfo(state: State, user: UserInfo | null) {
    storage.set('userInfo', user)
    state.userInfo = user
  },
  token(state: State, token: string) {
    storage.set('token', token)
    state.token = token
  },
  iswrite(state: State, status: Numeric) {
    state.iswrite = status
    storage.set('iswrite', status)
  },
  saveRefereeId(state: State, id: Numeric) {
    storage.set('referee_id', id)
    state.refereeId = id
  },
  attractionSetting(state: State, setting: Record<string, unknown>) {
    state.attractionSetting = setting
    storage.set('attractionSetting', setting)
  },
  setSystemInfo(state: State) {
    state.systemInfo = readSystemInfo()
  },
  setMemberInfo(state: State, member?: Record<string, unknown> | null) {
    state.memberInfo = member ?? {}
  },
  setUserAll(state: State, user?: UserAnswer | null) {
    state.userAll = user ?? {}
  },
  setAppSetting(state: State, setting: AppSetting | null) {
    state.appSetting = withDefaults(setting)
  },
  setTabbar(state: State, tabBar: TabBar | null) {
    state.tabBar = tabBar
  },
  orderPay(state: State, payment: PendingPayment | null) {
    state.orderPay = payment
  },
  floatOpen: set('floatOpen'),
  addressData: set('addressData'),
  storeData: set('storeData'),
  showAdvert: set('openAdvert'),
  setOpenAdvertIndex: set('openAdvertIndex'),
  setClient: set('clientType'),
  setAppRoot: set('appRoot'),
  setShareSetting: set('shareSetting'),
  setWechatFollow: set('wechatFollow'),
  setTheme: set('theme'),
  setTopColor: set('topColor'),
  setAuxiliaryColor: set('auxiliaryColor'),
  setExtraThemeColor: set('extraThemeColor'),
  setTid: set('tid'),
}
