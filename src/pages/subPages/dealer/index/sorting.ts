export type SortKey = 'total_sales' | 'rebate_commission' | 'create_time'
export type Sorting = Record<SortKey, '' | 'desc' | 'asc'>

const UNSORTED: Sorting = { total_sales: '', rebate_commission: '', create_time: '' }

/** The newest first. */
export const startSorting = (): Sorting => ({ ...UNSORTED, create_time: 'desc' })

/** After a tap on a key: its largest first, then its smallest; the others rest. */
export const sortedBy = (sorting: Sorting, key: SortKey): Sorting => ({
  ...UNSORTED,
  [key]: sorting[key] === 'desc' ? 'asc' : 'desc',
})
