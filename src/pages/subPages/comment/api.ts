import { app } from '@/common/app'
import type { PageOf } from '@/common/records'
import { REVIEW_LISTS, type Review } from '@/components/review/reviews'
import { pageWithLists } from '@/common/values'

/** 1 the hottest first, 2 the best. */
export const fetchPraised = async (order_rule: number, page: number) => {
  const query = { order_rule, page, ...(page === 1 && { no_login: 1 }) }
  const { data } = await app._getP<PageOf<Review> | null>('Comment/getPraiseList', query)
  return pageWithLists(data, ...REVIEW_LISTS)
}
