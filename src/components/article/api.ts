import { app } from '@/common/app'
import type { ImageRecord, Numeric } from '@/common/records'
import { expectRecord, withLists } from '@/common/values'

/** Something that the operator has written: an answer for the help pages, a story. */
export interface Article {
  title?: string
  author?: string
  /** HTML */
  content?: string
  cover?: Numeric
  cover_image?: ImageRecord[]
  videoUrl?: string
  update_time?: string
}

const ROUTE = 'platformArticle/detail'

/** Stories are asked for by post. */
export const fetchArticle = async (id: Numeric, { isStory = false } = {}) => {
  const { data } = await (isStory ? app._postP<Article>(ROUTE, { id }) : app._getP<Article>(ROUTE, { id }))
  return withLists(expectRecord(data), 'cover_image')
}
