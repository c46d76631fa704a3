import { findPage } from '@/config/pageTable'
import type { LoadOptions } from '@/platform/routes'

/** Whoever lacks balance fills it up on the way, and comes back to the checkout that waits. */

const RECHARGE = 'pages/subPages/balance/recharge'
/** Of the checkout's options. */
const CARRIED = [
  'order_type',
  'goods_id',
  'goods_num',
  'goods_sku_id',
  'transport_type',
  'is_express',
  'is_zt',
  'activityId',
  'goods_type',
  'group_id',
]

/** After a restart of the app nobody waits below: the link then opens a checkout, where its keys are all that it needs. */
export const rechargeRoute = (query: LoadOptions) => {
  const isMore =
    [query.isCart, query.is_meal, query.is_reservation].includes('1') ||
    Boolean(query.groups_group_id || query.free_id || query.is_reservation_many)
  if (isMore) return RECHARGE
  const keys = CARRIED.map((key) => `${key}=${query[key] ?? ''}`).join('&')
  return `${RECHARGE}?type=1&url=pages/subPages/flow/checkout&${keys}`
}

/** Where the recharge began, with the keys that came along; empty where the link names no page. */
export const returnRoute = (query: LoadOptions) => {
  const url = (query.url ?? '').replace(/^\//, '')
  if (!findPage(url)) return ''
  const keys = CARRIED.filter((key) => key in query).map((key) => `${key}=${query[key]}`)
  return keys.length ? `${url}?${keys.join('&')}` : url
}
