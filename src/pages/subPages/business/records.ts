import { shopMidnight } from '@/common/dates'
import type { Numeric } from '@/common/records'
import { isSame, toNumber } from '@/common/values'
import type { PickerOption } from '@/components/form/picker'
import type { RecordGoods, RecordStore } from './api'

/** By what the write-off records can be narrowed down. 0 stands for all; the clerk -1 for the back office itself. */
export interface RecordFilters {
  store_id: Numeric
  goods_id: Numeric
  mid: Numeric
}

const option = (text = '', value: Numeric): PickerOption => ({ text, value })

export const storeOptions = (stores: RecordStore[]) => [
  option('所有门店', 0),
  ...stores.map(({ id, name }) => option(name, id)),
]

const LONGEST_NAME = 20

export const goodsOptions = (goods: RecordGoods[]) => [
  option('所有商品', 0),
  ...goods.map(({ goods_id, goods_name = '' }) =>
    option([...goods_name].slice(0, LONGEST_NAME).join(''), goods_id),
  ),
]

/** Those of the chosen store; somebody who works in several is listed once. */
export const clerkOptions = (stores: RecordStore[], storeId: Numeric) => {
  const shown = stores.filter(({ id }) => isSame(storeId, 0) || isSame(storeId, id))
  const clerks = new Map(shown.flatMap(({ user }) => user || []).map((clerk) => [toNumber(clerk.mid), clerk]))
  const sorted = [...clerks].sort(([one], [other]) => one - other)
  return [
    option('所有店员', 0),
    option('后台核销', -1),
    ...sorted.map(([, { mid, name }]) => option(name, mid)),
  ]
}

export const TIMES = { all: '所有', today: '今日', yesterday: '昨日', week: '7日', customize: '自定义' }

const DAY = 86_400

/** "2026-05-01" to "2026-05-03" as both ends in Unix seconds; nothing when it ends before it starts. */
export const timeRange = (start: string, end: string) => {
  const [from, to] = [start, end].map((day) => shopMidnight(day) / 1000)
  return to < from ? undefined : `${from},${to + DAY - 1}`
}
