import { app } from '@/common/app'
import { untilShort } from '@/common/pagedList'
import type { Numeric, PageOf, State, Switch } from '@/common/records'
import { expectRecord, listOf, withLists } from '@/common/values'
import type { UserCoupon } from '@/components/coupon/userCoupon'

/** What the phone gets, and what that costs. */
export interface FaceValue {
  /** In yuan; it also names the item. */
  value: Numeric
  price?: Numeric
  vip_price?: Numeric
  /** 1: members pay their own price. */
  vip_is_open?: Switch
  /** 1: on sale. */
  is_open?: Switch
}

export interface TopUpSetting {
  slide_image?: string[]
  notice_tip?: string
  /** 1 fast, 2 slow, in the order of the tabs. */
  recharge_type?: Numeric[]
  face_values?: { fast?: FaceValue[]; slow?: FaceValue[] }
  /** HTML. */
  fast_tip?: string
  /** HTML. */
  slow_tip?: string
  /** The channel of the recharge; every request names it. */
  recharge_app?: Numeric
  is_poster?: Switch
  share_title?: string
  share_describe?: string
  share_image?: string
}

export const fetchTopUpSetting = async () => {
  const { data } = await app._getP<TopUpSetting | null>('phoneBill.Index/index')
  return withLists(expectRecord(data), 'slide_image', 'face_values.fast', 'face_values.slow')
}

export type TopUpCoupon = UserCoupon & { coupon_id: Numeric }

/** Everything that the price depends on. */
export interface TopUp {
  amount: Numeric
  recharge_app: Numeric
  coupon_id?: Numeric
  recharge_type: Numeric
}

export const fetchCoupons = async ({ amount: pay_price, recharge_app, recharge_type }: TopUp) => {
  const search = { pay_price, recharge_app, recharge_type }
  return listOf((await app._getP<TopUpCoupon[] | null>('phoneBill.Index/canUseCoupon', search)).data)
}

export interface Quote {
  pay_price?: Numeric
  /** What membership saves. */
  vip_coupon_money?: Numeric
  /** What the coupon saves. */
  coupon_price?: Numeric
  is_show_dealer?: Switch
  /** What a distributor earns by it. */
  dealer_money?: Numeric
}

export const fetchQuote = async (topUp: TopUp) =>
  (await app._getP<Quote | null>('phoneBill.Index/calculationPayPrice', { ...topUp })).data ?? {}

export interface TopUpTotals {
  coupon_price?: Numeric
  sum_pay_price?: Numeric
  sum_amount?: Numeric
  order_count?: Numeric
}

export const fetchTotals = async () =>
  (await app._getP<TopUpTotals | null>('phoneBill.Index/data')).data ?? {}

export interface TopUpOrder {
  order_no: Numeric
  create_time?: string
  image?: string
  title?: string
  recharge_type?: Numeric
  recharge_status?: State<1 | 2 | 3 | 4>
  pay_status?: State<10 | 20 | 30>
  pay_price?: Numeric
  recharge_phone?: string
}

const ROWS = 20

export const fetchTopUps = async (page: number) => {
  const search = { page, list_rows: ROWS }
  const { data } = await app._getP<PageOf<TopUpOrder> | null>('phoneBill.Index/orderLists', search)
  return untilShort(data?.data, page, ROWS)
}
