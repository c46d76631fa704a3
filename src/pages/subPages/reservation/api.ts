import { app } from '@/common/app'
import type { ImageRecord, Numeric, PageOf } from '@/common/records'
import { expectRecord, listOf, pageWithLists, withLists } from '@/common/values'
import type { Spot } from '@/components/attraction/api'
import type { TravelNote } from '@/components/friendCircle/api'

/** "1" the most visited, "2" the best liked. */
export const fetchRank = async (query: Record<string, unknown>) => {
  const { data } = await app._postP<Spot[] | null>('attraction.attraction/rank', query)
  return listOf(withLists(data, 'zhu_image', 'image'))
}

/** What its tickets are for. */
export interface TicketCategory {
  type: Numeric
  type_name?: string
}

export const fetchTicketCategories = async (attraction_id: Numeric) => {
  const { data } = await app._getP<TicketCategory[] | null>('goods/getAttractionGoods', { attraction_id })
  return listOf(data)
}

export interface Ticket {
  goods_id: Numeric
  goods_name?: string
  image?: ImageRecord[]
  goods_sales?: Numeric
  sales_actual?: Numeric
  goods_price?: Numeric
  line_price?: Numeric
}

export const fetchTickets = async (search: Record<string, unknown>) => {
  const { data } = await app._getP<PageOf<Ticket> | null>('goods/getAttractionGoodsList', search)
  return pageWithLists(expectRecord(data), 'image')
}

export interface SpotReview {
  comment_id: Numeric
  user?: { avatarUrl?: string; nickName?: string }
  score?: Numeric
  create_time?: string
  content?: string
  files?: ImageRecord[]
}

interface SpotOpinions {
  articles?: TravelNote[]
  comments?: SpotReview[]
  comments_count?: Numeric
}

/** Reviews, page by page, and with each page the newest travel notes. */
export const fetchComments = async (search: Record<string, unknown>) => {
  const { data } = await app._getP<SpotOpinions | null>('attraction.attraction/comments', search)
  return withLists(expectRecord(data), 'articles', 'articles.cover_image', 'comments', 'comments.files')
}
