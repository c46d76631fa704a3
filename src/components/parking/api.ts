import { app } from '@/common/app'
import { beforeReading } from '@/common/matters'
import type { Numeric, PageOf, State, Switch } from '@/common/records'
import { expectRecord, isZero, pageWithLists, withLists } from '@/common/values'
import type { ActionButton, Status } from '@/components/order/api'
import { idOf, isSettled, parkingName } from './states'

/** One write-off lets the car in, another one out. */
export interface ParkingCode {
  code?: string
  /** 0 not yet used, 1 used, 2 refunded, 3 no longer valid. */
  check_status?: State<0 | 1 | 2 | 3>
  is_give?: Switch
  gift_title?: string
  gift_bus?: string
}

/** A booked parking space, as every route sends it. */
export interface ParkingOrder {
  order_id?: Numeric
  /** Some rows have only this one. */
  id?: Numeric
  /** Begins with "P". */
  order_no?: string
  /** Of the car. */
  number?: string
  /** 0 cancelled, 1 booked, 2 the car has come in, 3 it has left. */
  status?: State<0 | 1 | 2 | 3>
  /** The back end's own words; those with a value are shown. */
  order_status?: { value?: Numeric; text?: string }[]
  pay_status?: Status<10 | 20>
  /** 1: the car did not leave in time after it was paid for. */
  leave_status?: State<0 | 1>
  pay_type?: string
  pay_price?: Numeric
  total_price?: Numeric
  coupon_price?: Numeric
  integral_rebate_money?: Numeric
  give_integral?: Numeric
  /** "2026-05-01 08:30:00". */
  create_time?: string
  book_start_time?: Numeric
  book_end_time?: Numeric
  begin_time?: Numeric
  end_time?: Numeric
  pay_time?: Numeric
  stay_time?: string
  parking_fee?: { free_hours?: Numeric; total_price?: Numeric; stay_time?: string }
  store?: {
    name?: string
    mobile?: string
    address?: string
    lat?: Numeric
    lng?: Numeric
    /** Minutes in which the car has to leave. */
    after_pay_expire?: Numeric
    /** The desk takes it in place of the order's code. */
    code?: string
  }
  area?: { name?: string }
  vercode?: ParkingCode[]
  app_show_button?: ActionButton[]
  invoice?: { invoice_id: Numeric; status?: Numeric }[]
}

const LISTS = ['order_status', 'vercode', 'app_show_button', 'invoice'] as const

export const fetchParkingOrder = async (order_id: Numeric) => {
  const tell = beforeReading()
  const { data } = await app._getP<ParkingOrder | null>('parking.index/orderDetail', { order_id })
  const order = withLists(expectRecord(data), ...LISTS)
  tell(parkingName(order_id), isSettled(order), !isZero(order, 'status'))
  return order
}

/** A driver's own, or those of a merchant's car parks. */
export const fetchParkingOrders = async (isMerchant: boolean, search: Record<string, unknown>) => {
  const route = isMerchant ? 'parking.merchant/orders' : 'parking.index/orderList'
  const tell = beforeReading()
  const { data } = await app._getP<PageOf<ParkingOrder> | null>(route, search)
  const orders = pageWithLists(expectRecord(data), ...LISTS)
  orders.data.forEach((order) => tell(parkingName(idOf(order)), isSettled(order), !isZero(order, 'status')))
  return orders
}

export const cancelParking = (isMerchant: boolean, order_id: Numeric) =>
  app._postP(isMerchant ? 'parking.merchant/patchOrderCancel' : 'parking.index/cancel', { order_id })

/** The picture of a code. */
export const fetchParkingCode = async (order_id: Numeric, code: string) =>
  (await app._getP<string | null>('parking.index/qrcode', { order_id, code })).data
