import { app } from '@/common/app'
import type { ImageRecord, Numeric, PageOf } from '@/common/records'
import { REVIEW_LISTS, type Review } from '@/components/review/reviews'
import { expectRecord, pageWithLists, within, withLists } from '@/common/values'

/** 1 the hottest first, 2 the best. */
export const fetchPraised = async (order_rule: number, page: number) => {
  const query = { order_rule, page, ...(page === 1 && { no_login: 1 }) }
  const { data } = await app._getP<PageOf<Review> | null>('Comment/getPraiseList', query)
  return pageWithLists(data, ...REVIEW_LISTS)
}

export interface ReviewDetail extends Review {
  /** Not empty: the user likes it. */
  fabulous_id?: Numeric | null
  recommend_goods?: { image?: ImageRecord | null } | null
  otherComment?: Review[] | null
}

export const fetchReview = async (comment_id: Numeric) => {
  const { data } = await app._getP<ReviewDetail>('Comment/commentDetail', { comment_id, no_login: 1 })
  return withLists(
    expectRecord(data),
    ...REVIEW_LISTS,
    'otherComment',
    ...within('otherComment', REVIEW_LISTS),
  )
}
