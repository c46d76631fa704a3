import type { Shown } from '@/common/matters'
import { RecordTaps } from '@/common/recordTaps'
import type { ImageRecord, Numeric, Switch } from '@/common/records'
import { getP } from '@/common/requests'
import { SingleRecord } from '@/common/singleRecord'
import { activityId, expectRecord, isSame, listOf, toNumber, within, withLists } from '@/common/values'
import { showToast } from '@/platform/dialogs'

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
  is_fabulous?: Switch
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
  listOf(replies as { reply_content?: string }[]).flatMap((reply) => reply?.reply_content || [])

/** The merchant's answer to a single review: a line, or none. */
export const singleReply = (review: Review) => {
  const { reply_content: own, comment_reply: other } = review
  if (!own || (Array.isArray(own) && !own.length)) return []
  if (typeof own === 'string') return [own]
  return typeof other === 'string' && other ? [other] : listReplies(review).slice(0, 1)
}

export interface ReviewDetail extends Review {
  /** Not empty: the user likes it. */
  fabulous_id?: Numeric | null
  recommend_goods?: { image?: ImageRecord | null } | null
  otherComment?: Review[] | null
}

export const fetchReview = async (comment_id: Numeric) => {
  const { data } = await getP<ReviewDetail>('Comment/commentDetail', { comment_id, no_login: 1 })
  return withLists(
    expectRecord(data),
    ...REVIEW_LISTS,
    'otherComment',
    ...within('otherComment', REVIEW_LISTS),
  )
}

export const isLiked = ({ fabulous_id: like }: ReviewDetail) => Boolean(activityId(like))

const likes = new RecordTaps()

/** Below it people like the next review, or take their like back. */
const tell = (title: string) => showToast(title, { icon: 'success' })

/**
 * A like for a review that has none of this person's, else the like is taken back: the back end decides. Gives true for
 * a like, false for one that is taken back, nothing if it failed. `record` shows how the review stands.
 */
export const toggleLike = async (comment_id: Numeric, record: Shown) => {
  const matter = { name: `like of review ${comment_id}`, guess: '可能已经点赞成功', record }
  const answer = await likes.send(matter, () => getP<Numeric>('Comment/fabulous', { comment_id }))
  if (isSame(answer?.data, 2)) {
    tell('点赞成功')
    return true
  }
  if (!isSame(answer?.data, 1)) return undefined
  tell('取消点赞')
  return false
}

interface ReviewList {
  rows: Review[]
  askedAt: number
}

/** The same for a review in a list. It may have been read again meanwhile, and include the like already. */
export const likeInList = async (id: Numeric, list: ReviewList) => {
  const mark = (isOn: boolean) => {
    const review = list.rows.find((one) => isSame(one.comment_id, id))
    if (!review || isSame(review.is_fabulous, 1) === isOn) return
    review.is_fabulous = isOn ? 1 : 0
    review.total_comment = Math.max(0, toNumber(review.total_comment) + (isOn ? 1 : -1))
  }
  const read = () => fetchReview(id)
  const isOn = await toggleLike(id, new SingleRecord(read, null, list.askedAt, (one) => mark(isLiked(one))))
  if (isOn !== undefined) mark(isOn)
}
