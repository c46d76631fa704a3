import { computed, type App } from 'vue'
import { app } from '@/common/app'
import { refreshUser } from '@/common/login'
import { openLink, type OnRefused } from '@/common/navigation'
import type { AppSetting, CouponWords, Numeric, ServerLink, UserAnswer, UserInfo } from '@/common/records'
import { removeEmpty, util } from '@/common/util'
import { firstImage } from '@/common/values'
import type { Linked } from '@/config/pageTable'
import type { Query } from '@/platform/routes'
import { store, type AppStore } from '@/store'
import { setData } from './setData'

/**
 * What every page and component finds on itself. The values derive from the store alone, so that one of each
 * serves the whole app.
 */
const emptySetting: AppSetting = { currency: '¥', card: { font: { ka_bao: '', ci: '' } } }

const couponWords: CouponWords = {
  coupon_title: '优惠券',
  coupon_reduction: '满减券',
  coupon_rebate: '折扣券',
  coupon_freight: '运费券',
  coupon_random: '随机券',
}

const memberWords = { member_font: '会员', discount_font: '优惠', exclusive_font: '专享' }

const { state, getters } = store

const values = {
  settingData: computed(() => getters.getappSetting ?? emptySetting),
  // A word that the operator has left empty is the usual one.
  appCoupon: computed((): CouponWords => ({ ...couponWords, ...removeEmpty(state.appSetting?.coupon) })),
  memberDiyFont: computed(() => ({ ...memberWords, ...removeEmpty(state.appSetting?.member) })),
  dealerDiyFont: computed(() => getters.getappSetting?.diy_font || {}),
  appName: computed(() => state.appSetting?.name),
  appLogo: computed(() => firstImage(state.appSetting?.logo) || undefined),
  mainMixin_userInfo: computed((): UserInfo => state.userInfo || {}),
  mainMixin_userAll: computed((): UserAnswer => state.userAll || {}),
  mainMixin_memberInfo: computed((): Record<string, unknown> => state.memberInfo || {}),
  globalSaveRefereeId: computed((): Numeric => state.userInfo?.user_id || 0),
  appClientType: computed(() => app.getClientType()),
  isIphoneX: computed(() => {
    const info = state.systemInfo
    if (!info) return false
    return (/ios/i.test(info.system) && info.safeArea.top > 20) || info.safeAreaInsets.bottom > 0
  }),
  tabContainer: computed((): string => (values.isIphoneX.value ? 'tab-padding-container' : 'tab-container')),
  themeColor: computed((): string => getters.getTheme),
  topColor: computed((): string => getters.getTopColor),
  auxiliaryColor: computed((): string => getters.getAuxiliaryColor),
}

type Values = { readonly [Name in keyof typeof values]: (typeof values)[Name]['value'] }

const getImageRoot = (path: string, mode = 'src') => {
  const address = `${state.appRoot.img_root ?? ''}${path}`
  if (mode === 'src') return address
  return mode === 'url' ? `url(${address})` : undefined
}

/** Pages that have waited here once refresh the user on every later call. */
const silentLogins = new WeakSet<object>()

const methods = {
  getImageRoot,
  setData,
  navigationTo: (link?: ServerLink | string | null, query?: Query, onRefused?: OnRefused) =>
    openLink(link, onRefused, { query }),
  saveFormId: app.saveFormId,
  async mainMixin_BeforeFetchPageData(this: object) {
    if (silentLogins.has(this)) await refreshUser()
    silentLogins.add(this)
  },
}

interface MainMembers extends Values {
  readonly $store: AppStore
  readonly $util: typeof util
  readonly imageRoot: string
  getImageRoot: typeof getImageRoot
  setData: typeof setData
  navigationTo: <Url extends string>(
    link?: ServerLink | Linked<Url> | null,
    query?: Query,
    onRefused?: OnRefused,
  ) => void
  saveFormId: (event?: unknown) => void
  /** Wait for it before fetching what depends on the user. */
  mainMixin_BeforeFetchPageData: () => Promise<void>
}

declare module 'vue' {
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type
  interface ComponentCustomProperties extends MainMembers {}
}

export const installMain = (vue: App) => {
  const members = vue.config.globalProperties
  for (const [name, value] of Object.entries(values)) {
    Object.defineProperty(members, name, { get: () => value.value, enumerable: true })
  }
  Object.defineProperty(members, 'imageRoot', { get: () => app.img_root, enumerable: true })
  Object.assign(members, methods, { $store: store, $util: util })
}
