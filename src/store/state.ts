import { storage } from '@/platform/storage'
import type { SystemInfo } from '@/platform/system'
import type {
  AppSetting,
  Numeric,
  PendingPayment,
  ShareSetting,
  TabBar,
  UserAnswer,
  UserInfo,
} from '@/common/records'

const empty = <T>() => null as T | null

export const createState = () => ({
  token: storage.get<string>('token') ?? '',
  userInfo: storage.get<UserInfo>('userInfo') ?? ({} as UserInfo | null),
  /** User id of the person who invited the current one. */
  refereeId: storage.get<Numeric>('referee_id') ?? '',
  /** "5" on Android, "6" on iOS. */
  clientType: '',
  systemInfo: empty<SystemInfo>(),
  appSetting: empty<AppSetting>(),
  tabBar: empty<TabBar>(),
  appRoot: {} as { img_root?: string; api_root?: string },
  shareSetting: empty<ShareSetting>(),
  theme: '',
  topColor: '',
  auxiliaryColor: '',
  extraThemeColor: '',
  memberInfo: {} as Record<string, unknown>,
  userAll: {} as UserAnswer,
  /** 2 when the user has closed the account, 1 when it is active. */
  iswrite: empty<Numeric>(),
  orderPay: empty<PendingPayment>(),
  addressData: empty<Record<string, unknown>>(),
  storeData: empty<Record<string, unknown>>(),
  floatOpen: false,
  openAdvert: empty<boolean>(),
  openAdvertIndex: 0,
  wechatFollow: true,
  attractionSetting: storage.get<Record<string, unknown>>('attractionSetting') ?? {},
  tid: '' as Numeric,
  titleBarHeight: 0,
})

export type State = ReturnType<typeof createState>
