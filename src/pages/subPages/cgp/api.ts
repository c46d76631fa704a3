import { app } from '@/common/app'
import type { Point } from '@/common/place'
import type { Numeric, PageOf } from '@/common/records'
import { expectRecord, listOf, pageWithLists, withLists } from '@/common/values'
import type { OrderedGoods } from '@/components/catalogue/api'
import { knownLeader, type BoundLeader } from '@/components/community/api'

export interface CommunityGoods extends OrderedGoods {
  /** Why it can't be ordered now. */
  tip?: string
}

export const fetchCommunityGoods = async (query: { page: number; category_id: Numeric; search: string }) => {
  const { data } = await app._getP<PageOf<CommunityGoods> | null>('cgp.Goods/goodsLists', query)
  return pageWithLists(expectRecord(data), 'image', 'sku')
}

export interface NearbyLeader {
  reg_id: Numeric
  avatarUrl?: string
  name?: string
  /** Of the pickup point. */
  title?: string
  detail?: string
  width?: Numeric
  phone?: string
}

interface NearbyAnswer {
  data?: NearbyLeader[]
  have_reg?: BoundLeader | unknown[] | null
  /** Where the point that was sent lies. */
  address?: { result?: { formatted_address?: string; addressComponent?: { city?: string } } } | null
}

/** The leaders near a point, or near the place that was typed, and the one whom the buyer has. */
export const fetchNearbyLeaders = async (query: Point & { detail: string }) => {
  const answer = await app._postP<NearbyAnswer | null>('cgp.Reg/nearbyReg', query)
  const { data, have_reg, address } = withLists(answer.data, 'data') ?? {}
  const { formatted_address = '', addressComponent } = address?.result ?? {}
  return {
    leaders: listOf(data),
    own: knownLeader(have_reg),
    address: formatted_address,
    city: addressComponent?.city ?? '',
  }
}

export interface PickupGoods {
  img?: string
  goods_name?: string
  total_num?: Numeric
}

interface Pickup {
  /** Address of the QR picture. */
  qrcode?: string
  reg?: BoundLeader | unknown[] | null
  goods_lists?: PageOf<PickupGoods> | null
}

const AT_ONCE = 500

/** The buyer's code, and his goods that can be fetched (1), are on their way (2) or were fetched (3). */
export const fetchPickup = async (status: number) => {
  const query = { status, page: 1, list_rows: AT_ONCE }
  const {
    qrcode = '',
    reg,
    goods_lists,
  } = expectRecord((await app._postP<Pickup | null>('cgp.User/deliveryCode', query)).data)
  return { status, qrcode, leader: knownLeader(reg), goods: listOf(goods_lists?.data) }
}
