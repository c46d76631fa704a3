import { app } from '@/common/app'
import { COUPON_LISTS, type CouponRecord } from '@/components/coupon/terms'
import { untilShort } from '@/common/pagedList'
import type { ImageRecord, Numeric, PageOf, ServerLink, State } from '@/common/records'
import type { SendOptions } from '@/common/requests'
import { isSame, listOf, within, withLists } from '@/common/values'
import { fetchOfferedCoupons, fetchUserCoupons } from '@/components/coupon/api'

export interface CentrePage {
  title?: string
  rotation?: { thumb?: string; link?: ServerLink | string }[]
}

export const fetchCentrePage = async () =>
  withLists((await app._getP<CentrePage | null>('Setting/getItemCouponCenter')).data, 'rotation') ?? {}

export interface LimitedCoupon extends CouponRecord {
  /** Issued and taken so far. */
  total_num?: Numeric
  receive_num?: Numeric
}

/** Coupons that can be taken for a while. */
export interface TimeSlot {
  limit_time: string
  /** All three are stamps, or texts such as "2026-12-29 10:00:00" or "10:00:00". */
  start_time?: Numeric
  end_time?: Numeric
  /** The back end's clock when it answered. */
  serve_time?: Numeric
  type?: Numeric
  coupon_id?: LimitedCoupon[]
}

/** Tomorrow's slot may be called like today's. */
export const slotKey = ({ limit_time: name, start_time }: TimeSlot) => `${name} ${start_time ?? ''}`

export const fetchTimeSlots = async (options?: SendOptions) => {
  const { data } = await app._getP<TimeSlot[] | null>('Coupon/getLimitCoupon', {}, options)
  return listOf(withLists(data, 'coupon_id', ...within('coupon_id', COUPON_LISTS)))
}

/** As its slot offers it now. What has left the slot says nothing: the back end tells why it can't be taken. */
export const fetchLimitedCoupon = async (
  slot: TimeSlot,
  { coupon_id: id }: CouponRecord,
  options: SendOptions,
) => {
  const now = (await fetchTimeSlots(options)).find((one) => slotKey(one) === slotKey(slot))
  return now?.coupon_id?.find(({ coupon_id }) => isSame(coupon_id, id)) ?? {}
}

const ROWS = 20

export const fetchOffers = async (page: number) => {
  const search = { page, listRow: ROWS }
  return untilShort((await fetchOfferedCoupons(search))?.data, page, ROWS)
}

export interface CouponGoodsRow {
  goods_id: Numeric
  goods_name?: string
  image?: ImageRecord[]
  /** 20: several specifications. */
  spec_type?: State<10 | 20>
  goods_min_price?: Numeric
  sku?: { goods_price?: Numeric; line_price?: Numeric }[]
}

export const fetchCouponGoods = async (coupon_id: string, page: number, list_rows = ROWS) => {
  const route = 'redenvelopes.Redenvelopes/getRecommendGoodsNew'
  const { data } = await app._getP<PageOf<CouponGoodsRow> | null>(route, { coupon_id, page, list_rows })
  return untilShort(withLists(data?.data, 'image', 'sku'), page, list_rows)
}

export interface CouponCounts {
  coupon_list?: Numeric
  used?: Numeric
  be_overdue?: Numeric
  /** Still to be taken in the coupon centre. */
  count?: Numeric
}

export const fetchCouponCounts = async () =>
  (await app._getP<CouponCounts | null>('user.Coupon/availableCoupon')).data ?? {}

export const fetchOwnedCoupons = (data_type: string) =>
  fetchUserCoupons({ page: 1, listRow: 100, data_type, type: 'coupon' })
