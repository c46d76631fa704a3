import { app } from '@/common/app'
import type { Numeric, PageOf } from '@/common/records'
import { REVIEW_LISTS, type Review } from '@/components/review/reviews'
import { activityId, listOf, withLists } from '@/common/values'

/** One goods item, or all goods of a store. */
export interface ReviewSubject {
  goods_id?: Numeric
  store_id?: Numeric
  bus_id?: Numeric
}

type ListedReview = Review & { fabulous_id?: Numeric | null }

export const fetchReviews = async (
  { goods_id, store_id, bus_id }: ReviewSubject,
  list: { score: string; page: number },
): Promise<PageOf<Review> | null> => {
  const { data: sheet } =
    store_id && bus_id
      ? await app._postP<PageOf<ListedReview> | null>('Comment/commentAllList', { store_id, bus_id, ...list })
      : await app._getP<PageOf<ListedReview> | null>('Comment/commentList', { goods_id, ...list })
  const rows = listOf(withLists(sheet?.data, ...REVIEW_LISTS))
  // Here the id of the like tells that there is one.
  return (
    sheet && {
      ...sheet,
      data: rows.map((row) => ({ ...row, is_fabulous: activityId(row.fabulous_id) ? 1 : 0 })),
    }
  )
}
