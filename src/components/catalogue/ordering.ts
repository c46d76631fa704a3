import type { Numeric } from '@/common/records'
import { isRecord, isSame, listOf, toNumber } from '@/common/values'

const SALES: Record<string, string> = { 1: '秒杀中', 2: '拼团中', 3: '抽奖中' }

/** "stepper", or the word that stands in its place; empty for goods that are bought on their own page only. */
export type Ordering = string

export const SOLD_OUT = '已售罄'

/** The activity that goods are in, whatever its number; empty for ordinary goods. */
export const saleWord = (saleType: unknown) => {
  const sale = toNumber(saleType)
  return sale ? (SALES[sale] ?? '砍价中') : ''
}

/** Pieces of goods that belong to this category: some carts name it by its id, others send its record. */
export const countInCategory = <Row extends { category?: unknown }>(
  cart: Row[],
  id: Numeric,
  countOf: (row: Row) => unknown,
) =>
  cart
    .filter(({ category }) =>
      listOf(category as unknown[]).some((one) => isSame(isRecord(one) ? one.category_id : one, id)),
    )
    .reduce((sum, row) => sum + toNumber(countOf(row)), 0)
