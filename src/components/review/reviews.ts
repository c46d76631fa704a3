import { showSuccess } from '@/common/messages'
import { RecordTaps } from '@/common/recordTaps'
import type { ImageRecord, Numeric } from '@/common/records'
import { getP } from '@/common/requests'
import { isSame, toNumber } from '@/common/values'

/** What a buyer wrote about his purchase. */
export interface Review {
  comment_id: Numeric
  avatarUrl?: string
  nickName?: string
  create_time?: string
  score?: Numeric
  content?: string
  comment_image?: ImageRecord[] | null
  /** The merchant's answers in lists; beside a single review it may be one text. */
  comment_reply?: ({ reply_content?: string } | null)[] | string | null
  /** Of a single review: not empty when the merchant has answered. */
  reply_content?: unknown
  /** Likes, in spite of its name. */
  total_comment?: Numeric
  /** 1: the user likes it. */
  is_fabulous?: Numeric
  order_goods?: {
    goods_id: Numeric
    goods_name?: string
    goods_price?: Numeric
    file?: ImageRecord | null
  } | null
}

export const REVIEW_LISTS = ['comment_image'] as const

/** The merchant's answers in a list of reviews. */
export const listReplies = ({ comment_reply: replies }: Review) =>
  (Array.isArray(replies) ? replies : []).flatMap((reply) => reply?.reply_content || [])

/** The merchant's answer to a single review: a line, or none. */
export const singleReply = (review: Review) => {
  const { reply_content: own, comment_reply: other } = review
  if (!own || (Array.isArray(own) && !own.length)) return []
  if (typeof own === 'string') return [own]
  return typeof other === 'string' && other ? [other] : listReplies(review).slice(0, 1)
}

const likes = new RecordTaps()

/** Likes a review or takes the like back, which the back end decides: true and false; nothing if neither happened. */
export const toggleLike = async (comment_id: Numeric) => {
  const answer = await likes.send(comment_id, () => getP<Numeric>('Comment/fabulous', { comment_id }))
  if (isSame(answer?.data, 2)) {
    showSuccess('点赞成功')
    return true
  }
  if (!isSame(answer?.data, 1)) return undefined
  showSuccess('取消点赞')
  return false
}

/** The same for a review in a list, which may have come anew meanwhile and know of the like already. */
export const likeInList = async (id: Numeric, rows: () => Review[]) => {
  const isLiked = await toggleLike(id)
  const review = rows().find((one) => isSame(one.comment_id, id))
  if (isLiked === undefined || !review || isSame(review.is_fabulous, 1) === isLiked) return
  review.is_fabulous = isLiked ? 1 : 0
  review.total_comment = Math.max(0, toNumber(review.total_comment) + (isLiked ? 1 : -1))
}
