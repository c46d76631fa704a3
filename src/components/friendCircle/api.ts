import { app } from '@/common/app'
import { usesPlace } from '@/common/appSetting'
import { untilTotal } from '@/common/pagedList'
import type { ImageRecord, Numeric, PageOf } from '@/common/records'
import { expectRecord, firstImage, isOn, pageWithLists } from '@/common/values'

/** A travel note as the lists show it. */
export interface TravelNote {
  article_id: Numeric
  title?: string
  author?: string
  /** The picture's address, if `cover_image` has none; empty: the note has no picture. */
  cover?: Numeric
  cover_image?: ImageRecord[]
  videoUrl?: string
  read_count?: Numeric
  share_count?: Numeric
}

export const coverOf = ({ cover_image, cover }: Partial<TravelNote>) =>
  firstImage(cover_image) || (isOn(cover) ? String(cover) : '')

/** Whether people may post notes, comment on them, like and share them. */
export const isCircleOpen = usesPlace

interface NoteSearch {
  /** The notes of one scenic spot; everybody's without it. */
  attraction_id?: Numeric
  rows?: number
}

export const fetchNotes = async (page: number, { rows = 10, ...search }: NoteSearch = {}) => {
  const query = { page, list_rows: rows, ...search }
  const { data } = await app._postP<PageOf<TravelNote> | null>('article/list', query)
  return untilTotal(pageWithLists(expectRecord(data), 'cover_image'), rows)
}
