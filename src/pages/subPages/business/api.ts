import { app } from '@/common/app'
import { errorForAsker } from '@/common/asker'
import { messageOf, wordsAfter } from '@/common/messages'
import type { ImageRecord, Numeric, PageOf, State, Switch } from '@/common/records'
import type { Answer, Params } from '@/common/requests'
import { expectRecord, isOn, listOf, pageWithLists, withLists } from '@/common/values'

/** Who brought the merchant to the platform. */
export interface Salesman {
  /** Empty: nobody yet. */
  salesman_id?: Numeric
  /** A salesman scans it to be bound. */
  qrcode?: string
  real_name?: string
  real_mobile?: Numeric
  create_time?: string
  /** -1: for good. */
  expire_time?: Numeric
}

export const fetchSalesman = async (bus_id: Numeric) =>
  (await app._getP<Salesman | null>('salesman.Salesman/businessSalesman', { bus_id })).data ?? {}

const WRITE_OFF_ROUTES = {
  lottery: 'luck.luck/checkLuckCode',
  likes: 'praise.Praise/prizeWriteOff',
  blessing: 'blessing.blessing/prizeWriteOff',
}

export type PrizeKind = keyof typeof WRITE_OFF_ROUTES

/** Gives the back end's message. */
export const writeOffPrize = async (kind: PrizeKind, prize: Params) => {
  const answer = await app._getP(WRITE_OFF_ROUTES[kind], prize).catch((failure?: Answer) => {
    // The request layer shows nothing for code 3.
    if (failure?.code === 3) errorForAsker(messageOf(failure) || '核销失败')
    throw failure
  })
  return wordsAfter(answer, '核销成功')
}

/** The ticket for a campaign's prize. Gives the back end's message. */
export const writeOffTicket = async (assist_help_id: string, user_id = '') =>
  wordsAfter(await app._postP('assist.Assist/prizeWriteOff', { assist_help_id, user_id }), '核销成功')

/** A use of write-off codes, or an order that somebody fetched. */
export interface WriteOffRecord {
  order_id: Numeric
  order_no?: string
  status?: string
  goods_name?: string
  goods_attr?: string
  file_path?: string
  total_num?: Numeric
  goods_price?: Numeric
  is_give?: Switch
  money?: Numeric
  create_time?: string
  /** Who wrote it off. */
  name?: string
}

/** Of the whole list, whatever page it comes with. */
export interface RecordTotals {
  check_count?: Numeric
  check_money?: Numeric
  total_num?: Numeric
}

export interface RecordSearch {
  bus_id: Numeric
  goods_id: Numeric
  store_id: Numeric
  mid: Numeric
  name: string
  /** "all", "today", "yesterday", "week", or both ends in Unix seconds. */
  time: string
  /** "3" codes that were used, "2" orders that were fetched. */
  type: string
  page: number
}

const unlessAll = (id: Numeric) => (isOn(id) ? id : '')

export const fetchRecords = async ({ goods_id, store_id, mid, ...search }: RecordSearch) => {
  const filters = { goods_id: unlessAll(goods_id), store_id: unlessAll(store_id), mid: unlessAll(mid) }
  const query = { ...search, ...filters, bus_new: 1 }
  const route = 'merchant.order/newCheckRecords'
  const { data } = await app._getP<(PageOf<WriteOffRecord> & RecordTotals) | null>(route, query)
  return pageWithLists(expectRecord(data))
}

/** A store with its clerks. */
export interface RecordStore {
  id: Numeric
  name?: string
  user?: { mid: Numeric; name?: string }[]
}

export const fetchRecordStores = async (bus_id: Numeric) => {
  const route = 'merchant.order/getStoreAndUser'
  const { data } = await app._getP<RecordStore[] | null>(route, { bus_id, bus_new: 1 })
  return listOf(withLists(data, 'user'))
}

export interface RecordGoods {
  goods_id: Numeric
  goods_name?: string
}

export const fetchRecordGoods = async (bus_id: Numeric) =>
  listOf((await app._getP<RecordGoods[] | null>('merchant.order/goodsRows', { bus_id })).data)

/** What a customer who has bought an appointment asks for. */
export interface Appointment {
  apply_id: Numeric
  order_no?: string
  /** 1 approved, 2 pending, 3 refused. */
  audit_status?: State<1 | 2 | 3>
  order_goods?: {
    image?: ImageRecord
    goods_name?: string
    goods_attr?: string
    goods_price?: Numeric
    total_num?: Numeric
  }[]
  nickName?: string
  store?: { name?: string }[]
  /** Unix seconds, 0 for none. */
  reserve_time?: Numeric
  remark?: string
}

export const fetchAppointments = async (search: { bus_id: Numeric; type: Numeric; page: number }) => {
  const route = 'merchant.Index/getBusReserveApplyList'
  const { data } = await app._postP<PageOf<Appointment> | null>(route, search)
  return pageWithLists(data, 'order_goods', 'store')
}

export const approveAppointment = (apply_id: Numeric) =>
  app._postP('merchant.Index/editReserveApply', { apply_id, audit_status: 1 })

export const refuseAppointment = (apply_id: Numeric, refuse_cause: string) =>
  app._postP('merchant.Index/editReserveApply', { apply_id, audit_status: 3, refuse_cause })
