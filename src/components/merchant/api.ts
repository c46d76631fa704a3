import { app } from '@/common/app'
import type { ImageRecord, Numeric, PageOf, ServerLink, State, Switch } from '@/common/records'
import type { Params } from '@/common/requests'
import type { ShareWords } from '@/common/sharing'
import type { BusinessStore } from '@/components/shop/stores'
import { expectRecord, listOf, withLists } from '@/common/values'

/** What the back office knows of a merchant, as far as the person who asks may see it. */
export interface Merchant {
  /** Nothing or 0 for somebody without a merchant. */
  bus_id?: Numeric
  name?: string
  /** A clerk's own store. */
  store?: MerchantStore | null
  storeList?: MerchantStore[] | null
  right?: MerchantRights | null
  rightList?: MerchantLink[] | null
  apply?: MerchantEarnings | null
  /** Figures of the day and the store that were asked for. */
  code?: MerchantFigures & { cumulative?: MerchantFigures | null }
  checkTotalMoney?: Numeric
  /** "1": figures of write-offs, "2": of orders that people fetch themselves. */
  sales_data?: string[]
  /** 1: with the numbers sold. */
  data_mode?: Numeric
  store_data?: { off_settlement_money?: Numeric; no_settlement_money?: Numeric } | null
}

export interface MerchantStore {
  id: Numeric
  name: string
}

/** Of the person who asks. */
export interface MerchantRights {
  /** The figures, and the pages of orders and write-offs. */
  seedata?: Switch
  store_settlement_data?: Switch
  /** Who has brought the merchant in may be seen. */
  salesman?: Switch
}

export interface MerchantLink {
  id: Numeric
  link: ServerLink | string
  thumb?: string
  title: string
}

export interface MerchantEarnings {
  /** 1: an administrator. */
  is_show?: Switch
  balance?: Numeric
  frozen_balance?: Numeric
  day?: Numeric
  month?: Numeric
  total?: Numeric
}

type Figure =
  | 'orderCodeNum'
  | 'already_code'
  | 'sever_already_money'
  | 'orderSelfCodeNum'
  | 'orderSelfCheckedNum'
  | 'orderSelfCheckedMoney'
export type MerchantFigures = Partial<Record<Figure, Numeric>>

interface Scope {
  /** 1 today, 2 yesterday, 3 the last seven days. */
  day?: number
  /** -1: all stores. */
  store_id?: Numeric
}

export const fetchMerchant = async (bus_id: Numeric = '', scope: Scope = { day: 1, store_id: -1 }) => {
  const query = { ...scope, bus_id, bus_new: bus_id ? 1 : '' }
  const { data } = await app._getP<Merchant | null>('merchant.index/index', query)
  return withLists(expectRecord(data), 'storeList', 'rightList', 'sales_data')
}

/** The stores that a page offers: the merchant's, or the one that a clerk works in. */
export const storesOf = ({ storeList, store }: Merchant): MerchantStore[] => {
  if (storeList?.length) return storeList
  return store?.id ? [store] : []
}

/** A merchant that the person works for. */
export interface Workplace {
  bus_id: Numeric
  name?: string
  business?: { name?: string; logo?: ImageRecord }
}

/** All of them, or those whose name holds the text that is searched for. */
export const fetchWorkplaces = async (search?: string) => {
  const route = 'merchant.index/switchBusiness'
  const isSearch = search !== undefined
  const { data } = await (isSearch
    ? app._postP<Workplace[] | null>(route, { name: search })
    : app._getP<Workplace[] | null>(route))
  return listOf(data)
}

/** A merchant as everybody sees it. */
export interface Business {
  id: Numeric
  name?: string
  describe?: string
  logo?: string
  bgimg?: string[]
  /** Faces of people who have been there. */
  user_image?: string[]
  viewed?: Numeric
  /** 1: shows its certificates. */
  is_bus_qual?: Switch
  quaimg?: ImageRecord[]
  store?: BusinessStore[]
  goods_list?: PageOf<BusinessGoods>
  /** What a visit takes off the bargain that it was made for. */
  bargain_money?: Numeric
}

export interface BusinessGoods {
  goods_id: Numeric
  goods_name?: string
  image?: string
  goods_price?: Numeric
  line_price?: Numeric
}

/** `page` counts its goods; `group_id` is a bargain that sends people to it. */
export const fetchBusiness = async (id: Numeric, query: { group_id?: Numeric; page?: number } = {}) => {
  const question = { id, ...query, no_login: 1 }
  const { data } = await app._getP<Business | null>('Business/businessDetails', question)
  return withLists(data, 'bgimg', 'user_image', 'quaimg', 'store', 'store.time', 'goods_list.data')
}

/** An application as the back end keeps it. */
export interface StoredApplication {
  id?: Numeric
  merchantName?: string
  userName?: string
  merchantMobile?: Numeric
  /** Names and codes of province, city and district, joined by ",". */
  region?: string
  code?: string
  detailadress?: string
  /** Addresses and, joined by ",", the file ids of the same pictures. */
  merchantImage?: string[]
  image?: string
  salesman_id?: Numeric
}

interface Area {
  id: Numeric
  value: string
}

/** What an application needs, and how far the person's own has come. */
export interface MerchantApplication {
  /** How the operator's service is reached. */
  kf_phone?: Numeric
  kf_wxid?: string
  /** 0 to be filled in, 1 under review, 2 approved, 3 refused. */
  status?: State<0 | 1 | 2 | 3>
  reason?: string
  data?: StoredApplication
  /** "1": this part is asked for. */
  businessForm?: Partial<Record<'region' | 'address' | 'quaimg', Numeric>>
  province?: Area
  city?: Area
  region?: Area
  /** HTML. */
  agreement?: string
  share?: ShareWords
  /** Where a sent application leads: 1 home, 2 the user centre, 3 the route in `value`. */
  submit?: { type?: Numeric; value?: ServerLink | string }
}

export const fetchMerchantApplication = async (query: Params = {}) => {
  const { data } = await app._postP<MerchantApplication | null>('Live/getBusinessSetting', query)
  return withLists(data, 'data.merchantImage') ?? {}
}
