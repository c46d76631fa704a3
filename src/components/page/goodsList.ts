import type { ImageRecord, Numeric, ServerLink } from '@/common/records'
import { isSame } from '@/common/values'

/** Switches of a goods list's header. */
export interface ListParams {
  goodstitle?: Numeric
  /** "1" title over subtitle, "2" title on a bar, "3" the advert picture as a band. */
  titlestyle?: Numeric
  maintext?: string
  subtext?: string
  newest?: Numeric
  prior?: Numeric
  sortcustom?: string
  showmore?: Numeric
  link?: ServerLink | string
  advertisement?: Numeric
  thumb?: ImageRecord
  adverlink?: ServerLink | string
  soldout?: Numeric
}

export interface SortButton {
  label: string
  isNearby: boolean
}

const SORT_WORDS: Record<string, string> = { all: '推荐', sales: '最热' }

export const sortButtons = (params: ListParams): SortButton[] => {
  if (!isSame(params.newest, 1)) return []
  const sort = { label: SORT_WORDS[params.sortcustom ?? ''] ?? '最新', isNearby: false }
  const nearby = { label: '附近', isNearby: true }
  return isSame(params.prior, 2) ? [nearby, sort] : [sort, nearby]
}
