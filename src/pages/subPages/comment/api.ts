import { app } from '@/common/app'
import type { ImageRecord, Numeric, PageOf } from '@/common/records'
import type { Review } from '@/components/review/reviews'
import { expectRecord } from '@/common/values'

/** 1 the hottest first, 2 the best. */
export const fetchPraised = async (order_rule: number, page: number) => {
  const visitor = page === 1 ? { no_login: 1 } : {}
  return (await app._getP<PageOf<Review> | null>('Comment/getPraiseList', { order_rule, page, ...visitor }))
    .data
}

export interface ReviewDetail extends Review {
  /** Not empty: the user likes it. */
  fabulous_id?: Numeric | null
  recommend_goods?: { image?: ImageRecord | null } | null
  otherComment?: Review[] | null
}

export const fetchReview = async (comment_id: Numeric) =>
  expectRecord((await app._getP<ReviewDetail>('Comment/commentDetail', { comment_id, no_login: 1 })).data)
