/*
 * Fetches the goods of an order for a review, sends the review, and reads a review back by its id.
 * The two fetches hand out the bare data, whereas `createComment` passes on the whole answer, so
 * its caller finds the new id under `data`.
 */
import { app } from '@/common/app'
import type { ImageRecord, Numeric } from '@/common/records'
import { expectRecord, listOf, withLists } from '@/common/values'

export interface GoodsToReview {
  goods_name?: string
  image?: ImageRecord
  goods_price?: Numeric
  line_price?: Numeric
}

/** An order has one review for all its goods. */
export const fetchGoodsToReview = async (order_id: string) => {
  const { data } = await app._getP<{ goodsList?: GoodsToReview[] } | null>('user.comment/order', { order_id })
  const goods = listOf(data?.goodsList)
  // Null, not an empty list, says that there is nothing to review; a caller has to test for it
  // first.
  return goods.length ? goods : null
}

export interface ReviewForm {
  score: number
  content: string
  /**
   * A number here, while `fetchGoodsToReview` takes the id as text, so a page that uses one id for
   * both has to convert it.
   */
  order_id: number
  img_list?: Numeric[]
}

/** Answers with the review's id. */
export const createComment = (form: ReviewForm) =>
  app._postP<Numeric | null>('Comment/createComment', { ...form })

export interface OwnReview {
  comment_id?: Numeric
  score?: Numeric
  content?: string
  create_time?: string
  comment_image?: ImageRecord[]
  /** Type 1 is the merchant's. */
  comment_reply?: { reply_type?: Numeric; reply_content?: string }[]
  user?: { nickName?: string; avatarUrl?: string }
  order_goods?: {
    goods_id?: Numeric
    goods_name?: string
    file_path?: string
    spec_title?: string
    goods_price?: Numeric
    line_price?: Numeric
  }
  /** A picture's address. */
  qr?: string
}

export const fetchOwnReview = async (comment_id: number) => {
  const { data } = await app._getP<OwnReview>('Comment/detail', { comment_id })
  return withLists(expectRecord(data), 'comment_image', 'comment_reply')
}
