import type { Numeric } from '@/common/records'
import { isChosen, isSame } from '@/common/values'
import type { RankedStore } from '@/components/shop/api'
import type { ShopSort } from './api'

/** What the operator has made of the page. */
export const DIRECTORY = 1
export const STORES = 2
export const GOODS = 3

/** Off is 2, not 0. */
export const toggled = (value: number) => (value === 1 ? 2 : 1)

/** The back end's words for prices mean the reverse: "asc" brings the highest first. */
export const SEARCHES = [
  { title: '好评优先', filter: 'favourable' },
  { title: '今日营业', filter: 'work' },
  { title: '价格由高到低', filter: 'asc' },
  { title: '价格由低到高', filter: 'desc' },
]

/** The kind that the page was opened for, or else the first. */
export const firstSort = (sorts: ShopSort[], asked: Numeric = '') =>
  Math.max(
    0,
    sorts.findIndex(({ sort_id: id }) => isSame(id, asked)),
  )

export const storeTitle = ({ business_name, name }: RankedStore, style: unknown) =>
  [isChosen(style, 'title') && business_name, isChosen(style, 'name') && name].filter(Boolean).join(' ')
