import { app } from '@/common/app'
import type { Numeric } from '@/common/records'
import { UNASKED } from '@/common/requests'
import { listOf } from '@/common/values'

/** A group that others can still join. */
export interface OpenGroup {
  id: Numeric
  order_id: Numeric
  /** Unix seconds when it closes. */
  overtime: Numeric
  createrid: Numeric
  avatarUrl?: string
  nickName?: string
  /** Members still missing. */
  lastnumber: Numeric
}

export const fetchOpenGroups = async (groups_id: Numeric, goods_id: Numeric) =>
  listOf((await app._getP<OpenGroup[]>('groups.Groups/getGroupList', { groups_id, goods_id })).data)

export const bookReminder = (goods_id: Numeric) => app._postP('user.index/goodsTip', { goods_id })

export interface UnpaidOrder {
  /** Minutes left to pay, and the order. */
  tip?: { tip?: Numeric; order_id?: Numeric }
}

export const fetchUnpaidOrder = async (goods_id: Numeric) =>
  (await app._getP<UnpaidOrder | null>('goods/checkOrderCancle', { goods_id, no_login: 1 })).data ?? {}

export const fetchSkuReward = async (goods_id: Numeric, spec_sku_id: Numeric) =>
  (await app._getP<{ dealer_money?: Numeric } | null>('Goods/skuDealerMoney', { goods_id, spec_sku_id }))
    .data ?? {}

export interface RecentPurchase {
  avatarUrl?: string
  text?: string
}

export const fetchPurchases = async (goods_id: Numeric) =>
  listOf((await app._getP<RecentPurchase[] | null>('Goods/barrage', { goods_id }, UNASKED)).data)
