import type { Numeric } from '@/common/records'

/** By how the goods reach the buyer. */
export const KINDS = [
  { id: 'all', title: '全部' },
  { id: 3, title: '核销' },
  { id: 1, title: '快递' },
  { id: 2, title: '自提' },
  { id: 6, title: '同城配送' },
]

const STATUSES: Record<string, string[]> = {
  3: ['全部', '待付款', '待核销', '已完成', '已过期', '已关闭'],
  2: ['全部', '待付款', '待自提', '已完成', '已关闭'],
  1: ['全部', '待付款', '待发货', '待收货', '已完成', '已关闭'],
}

/** What the orders of a kind can be narrowed down to; a status is known by its place. */
export const statusesOf = (kind: Numeric) => STATUSES[kind] ?? []
