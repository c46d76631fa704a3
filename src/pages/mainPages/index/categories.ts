/*
 * Builds the entries of the category strip and a loader for one category's goods. The layout's
 * entry takes position 0, so the first category stands at 1. The loader keeps the id and takes the
 * page number on each call.
 */
import { untilShort } from '@/common/pagedList'
import type { Numeric } from '@/common/records'
import type { Category } from '@/components/catalogue/api'
import { toGoodsCard } from '@/components/goods/goods'
import { fetchCategoryGoods, PAGE_SIZE } from './api'
import type { StripEntry } from './components/HomeHeader.vue'

/** The strip of the header: the layout first, then the categories. */
export const stripOf = (categories: Category[]): StripEntry[] => [
  { id: 'home', title: '推荐' },
  ...categories.map((category) => ({
    _item: category,
    id: category.category_id,
    title: category.name ?? '',
  })),
]

export const categoryGoods = (id: Numeric) => async (page: number) =>
  untilShort((await fetchCategoryGoods(id, page)).map(toGoodsCard), page, PAGE_SIZE)
