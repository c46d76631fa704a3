import { app } from '@/common/app'
import { untilTotal } from '@/common/pagedList'
import type { ImageRecord, Numeric, PageOf } from '@/common/records'
import { expectRecord, firstImage, pageWithLists } from '@/common/values'

/** A travel note as the lists show it. */
export interface TravelNote {
  article_id: Numeric
  title?: string
  author?: string
  /** Empty: the note has no picture. Its address, unless `cover_image` knows a better one. */
  cover?: Numeric
  cover_image?: ImageRecord[]
  videoUrl?: string
  read_count?: Numeric
  share_count?: Numeric
}

export const coverOf = ({ cover_image, cover }: Partial<TravelNote>) =>
  firstImage(cover_image) || String(cover ?? '')

const ROWS = 10

/** Everybody's notes, or those of one scenic spot with its `attraction_id`. */
export const fetchNotes = async (page: number, search: { attraction_id?: Numeric } = {}) => {
  const query = { page, list_rows: ROWS, ...search }
  const { data } = await app._postP<PageOf<TravelNote> | null>('article/list', query)
  return untilTotal(pageWithLists(expectRecord(data), 'cover_image'), ROWS)
}
