import { app } from '@/common/app'
import { COUPON_LISTS, isHeld, type CouponRecord } from './terms'
import { beforeReading } from '@/common/matters'
import type { ImageRecord, Numeric, PageOf, Switch } from '@/common/records'
import type { Params, SendOptions } from '@/common/requests'
import { isRecord, listOf, pageWithLists, withLists } from '@/common/values'
import type { UserCoupon } from './userCoupon'

export interface TakenCoupon {
  /** What a random coupon has come to. */
  coupon_price?: Numeric
  /** Unix seconds. */
  stime?: Numeric
  etime?: Numeric
}

interface Taking {
  /** The back end knows the route in two spellings, and each area keeps to its own. */
  route?: 'user.coupon/receive' | 'user.Coupon/receive'
  /** Of a coupon that is offered for a limited time. */
  type?: Numeric
  /** 1: offered to members. */
  is_member?: Switch
}

/** Gives the whole answer: some pages show its message. */
export const takeCoupon = (coupon_id: Numeric, { route = 'user.coupon/receive', ...offer }: Taking = {}) =>
  app._postP<TakenCoupon | null>(route, { coupon_id, ...offer })

export interface CouponDetail extends CouponRecord {
  coupon_image?: ImageRecord[]
  people_num?: Numeric
  user_image?: { avatarUrl?: string }[]
  /** 1: offered for a limited time only. */
  tl_coupon?: Numeric
  use_desc?: string
}

/** The `Matter` of taking a coupon has this name on every page. */
export const takingName = (id: Numeric) => `coupon ${id}`

interface CouponReading extends SendOptions {
  /** The page for red packets asks by GET, and writes the route in its own way. */
  packet?: { bonus_id: string }
}

/** `null` if the back end has nothing to say of it. */
export const fetchCoupon = async (id: Numeric, { packet, ...options }: CouponReading = {}) => {
  const tell = beforeReading()
  const { data } = await (packet
    ? app._getP<CouponDetail | null>('coupon/details', { id, ...packet })
    : app._postP<CouponDetail | null>('Coupon/details', { id }, options))
  const lists = ['coupon_image', 'user_image', ...COUPON_LISTS] as const
  const coupon = isRecord(data) ? withLists(data as CouponDetail, ...lists) : null
  if (coupon && !packet) tell(takingName(id), isHeld(coupon))
  return coupon
}

/** Coupons that can be taken, or had for points. */
export const fetchOfferedCoupons = async (search: Params) => {
  const { data } = await app._getP<PageOf<CouponRecord> | null>('Coupon/getCouponCenter', search)
  return pageWithLists(data, ...COUPON_LISTS)
}

/** Coupons or red packets in somebody's hands. */
export const fetchUserCoupons = async (search: Params) => {
  const { data } = await app._getP<UserCoupon[] | null>('user.Coupon/lists', search)
  return listOf(withLists(data, ...COUPON_LISTS))
}
