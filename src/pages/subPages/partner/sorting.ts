import type { Category } from '@/components/catalogue/api'
import type { NavItem } from '@/components/template/PageNavBar2.vue'

/** By what goods are sorted; a key with an empty value counts as not chosen. */
export type SortValue = Record<string, string>

export interface SortItem {
  /** What the back end calls it. */
  id: string
  title: string
  /** "sortable" goes down, then up. */
  type: 'text' | 'sortable'
  value?: string
}

export const SORT_ITEMS: SortItem[] = [
  { id: 'all', title: ' 综合', type: 'text', value: 'desc' },
  { id: 'total_sales', title: ' 销量', type: 'sortable' },
  { id: 'rebate_commission', title: ' 佣金', type: 'sortable' },
  { id: 'create_time', title: ' 最新', type: 'text', value: 'desc' },
]

const NEXT: Record<string, string> = { desc: 'asc', asc: '' }

/** What a tap on an item makes of `value`; with `isAlone` the others lose their mark. */
export const sortAfterTap = ({ id, type, value: own = '' }: SortItem, value: SortValue, isAlone = true) => {
  const now = value[id] ?? ''
  const next = type === 'text' ? (now ? '' : own) : (NEXT[now] ?? 'desc')
  return { ...(isAlone ? {} : value), [id]: next } as SortValue
}

const SORT_TABS = SORT_ITEMS.filter(({ id }) => id !== 'all').map(({ id, title }) => ({ id, title }))

export const categoryTabs = (categories: Category[]): NavItem[] =>
  categories.map(({ category_id: id, name = '' }) => ({ id, title: name, value: id }))

/** Three orders stand before the categories. */
export const centreTabs = (categories: Category[]): NavItem[] =>
  categories.length ? [...SORT_TABS, ...categoryTabs(categories)] : []

/** A tab that sorts all goods; every other one names a category. */
export const isSortTab = (id: unknown) => SORT_ITEMS.some((item) => item.id === id)

/** What the tab and the chosen order ask for. */
export const goodsQuery = (tab: string | number, sort: SortValue) =>
  isSortTab(tab) ? { [tab]: 'desc' } : { category_id: tab, ...sort }
