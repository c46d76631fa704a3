import { app } from '@/common/app'
import { untilTotal } from '@/common/pagedList'
import type { Numeric, PageOf, Switch } from '@/common/records'
import { UNASKED } from '@/common/requests'
import { expectRecord, pageWithLists, withLists } from '@/common/values'
import type { Article } from '@/components/article/api'
import type { TravelNote } from '@/components/friendCircle/api'

export interface WholeNote extends TravelNote {
  /** HTML of whoever wrote it. */
  content?: string
  zan_count?: Numeric
  /** The person has liked it. */
  is_zan?: Switch
  update_time?: string
}

export const fetchNote = async (article_id: Numeric) => {
  const { data } = await app._postP<WholeNote | null>('article/detail', { article_id })
  return withLists(expectRecord(data), 'cover_image')
}

export interface NoteComment {
  id: Numeric
  avatar?: string
  nickname?: string
  mobile?: string
  content?: string
  update_time?: string
}

export const fetchComments = async (article_id: Numeric, page: number, rows: number) => {
  const search = { page, list_rows: rows, article_id }
  const { data } = await app._postP<PageOf<NoteComment> | null>('article/comments', search)
  return untilTotal(expectRecord(data), rows)
}

export type NoteRecord = 'read' | 'zan' | 'share'

export const recordNote = (article_id: Numeric, record_type: NoteRecord) =>
  app._postP('article/record', { article_id, record_type }, record_type === 'zan' ? {} : UNASKED)

/** `cover` is the id of the stored picture. */
export const postNote = (note: { title: string; cover: Numeric; content: string }) =>
  app._postP('article/add', { ...note })

export const postComment = (article_id: Numeric, content: string) =>
  app._postP('article/addcomments', { article_id, content })

export interface Story extends Article {
  id: Numeric
}

const STORIES = 20

export const fetchStories = async (page: number) => {
  const search = { page, list_rows: STORIES, scen_id: '' }
  const { data } = await app._postP<PageOf<Story> | null>('platformArticle/featuredArticle', search)
  return untilTotal(pageWithLists(expectRecord(data), 'cover_image'), STORIES)
}
