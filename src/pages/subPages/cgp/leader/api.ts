import { app } from '@/common/app'
import type { Numeric, PageOf, State, Switch } from '@/common/records'
import { listOf, pageWithLists, toNumber, withLists } from '@/common/values'

export interface LeaderForm {
  user_name: string
  phone: string
  /** Street and house. */
  detail: string
  /** The neighbourhood. */
  community: string
}

/** Codes of province, city and district. */
export interface RegionCodes {
  province_id: string
  city_id: string
  region_id: string
}

export interface LeaderApplication extends Partial<
  Record<keyof (LeaderForm & RegionCodes), Numeric | undefined>
> {
  /** 1 approved, 3 under review, 2 and 4 open. */
  status?: State<1 | 2 | 3 | 4>
  /** Why it was rejected. */
  reason?: string
  address?: { province?: string; city?: string; region?: string; detail?: string }
}

export const fetchApplication = async () =>
  (await app._postP<LeaderApplication | null>('cgp.Regapply/applyStatus')).data ?? {}

export const sendApplication = (form: LeaderForm & RegionCodes) =>
  app._postP('cgp.RegApply/apply', { ...form })

export interface LeaderRights {
  is_equity?: Switch
  /** HTML. */
  equity?: string
}

export const fetchRights = async () => (await app._postP<LeaderRights | null>('cgp.reg/equity')).data

export interface NewOrder {
  goods_img?: string
  goods_name?: string
  /** The leader's commission. */
  reg_money?: Numeric
  create_time?: string
  total_num?: Numeric
}

export interface LeaderCentre {
  /** 0: no leader. */
  code?: Numeric
  address?: string
  dl_order_info?: {
    sum_order_num?: Numeric
    sum_goods_num?: Numeric
    /** Picked up, and not yet. */
    zt_order_num?: Numeric
    nozt_order_num?: Numeric
    sum_money?: Numeric
  }
  my_assets?: {
    /** Credited, and not yet. */
    yrz?: Numeric
    wrz?: Numeric
    /** Withdrawn, on its way, and what can be withdrawn. */
    ytx?: Numeric
    txz?: Numeric
    wtx?: Numeric
  }
  new_order?: NewOrder[]
}

/** `msg`: what the back end tells somebody who is no leader. */
export const fetchCentre = async () => {
  const { data, msg = '' } = await app._postP<LeaderCentre | null>('cgp.Reg/regCore')
  return { centre: withLists(data, 'new_order') ?? {}, msg }
}

/** Goods of an order that a buyer can take along. */
export interface WaitingGoods {
  order_id?: Numeric
  img?: string
  goods_name?: string
  total_num?: Numeric
}

/** More than anybody has waiting: there are no further pages. */
const ALL = 500

export const fetchWaiting = async (buyer: { user_id: string; order_id: string }) => {
  const query = { ...buyer, page: 1, list_rows: ALL }
  const { data } = await app._postP<PageOf<WaitingGoods> | null>('cgp.Reg/scanDetail', query)
  return { rows: listOf(data?.data), total: toNumber(data?.total), isKnown: data?.data !== undefined }
}

/** Hands over whole orders. */
export const confirmPickup = (order_id: Numeric[]) => app._postP('cgp.Reg/confirmZt', { order_id })

export interface PickupLine {
  goods_img?: string
  goods_name?: string
  /** 1: picked up. */
  is_zt?: Numeric
  /** Who picks it up. */
  name?: string
  create_time?: string
  total_num?: Numeric
}

export interface PickupDay {
  stockTime?: string
  /** Orders of the day, those picked up, and those not yet. */
  now_date_num?: Numeric
  y_zt_num?: Numeric
  w_zt_num?: Numeric
  order_lists?: PickupLine[]
}

export interface Pickups extends PageOf<PickupDay> {
  sum_zt_num?: Numeric
  y_zt_num?: Numeric
  w_zt_num?: Numeric
}

export const fetchPickups = async (query: { stock_time: Numeric; page: number }) =>
  pageWithLists((await app._postP<Pickups | null>('cgp.Reg/ztDetail', query)).data, 'order_lists')

export const remindBuyers = (stock_time: string) => app._postP('cgp.Reg/cgpReminder', { stock_time })

export interface StockedGoods {
  goods_id?: Numeric
  goods_img?: string
  goods_name?: string
  total_num?: Numeric
  /** 1 not stocked yet, 2 there, 3 confirmed by the leader. */
  status?: State<1 | 2 | 3>
  /** 2: the leader has yet to confirm it. */
  reg_yes?: Numeric
}

export interface StockDay {
  stockTime?: string
  total_num?: Numeric
  order_num?: Numeric
  /** Buyers who fetch something. */
  number?: Numeric
  goods_lists?: StockedGoods[]
}

export interface Stock {
  /** Pieces in all, those on their way, and those confirmed. */
  sum_stock_num?: Numeric
  stock_on_num?: Numeric
  stock_up_num?: Numeric
  data?: StockDay[]
}

export const fetchStock = async (stock_time: Numeric) => {
  const { data } = await app._postP<Stock | null>('cgp.Reg/regStock', { stock_time })
  return withLists(data, 'data', 'data.goods_lists') ?? {}
}

export const confirmArrival = (stockTime: Numeric, goods_ids: Numeric[]) =>
  app._postP('cgp.Reg/confirm', { stockTime, goods_ids })

/** A line of an order that the leader earns by. */
export interface Sale {
  goods_img?: string
  goods_name?: string
  /** 2: not credited yet. */
  reg_is_reach?: Numeric
  reg_money?: Numeric
  total_num?: Numeric
  create_time?: string
}

export interface Sales extends PageOf<Sale> {
  /** All that was earned, what is credited, and what is not yet. */
  sum_money?: Numeric
  yrz_money?: Numeric
  wrz_money?: Numeric
}

export const fetchSales = async (query: {
  goods_name: string
  reg_is_reach: Numeric
  time: string
  page: number
}) => (await app._postP<Sales | null>('cgp.Reg/regCoreDetail', query)).data
