import { app } from '@/common/app'
import type { ImageRecord, Numeric, PageOf, Switch } from '@/common/records'
import { expectRecord, pageWithLists, withLists } from '@/common/values'
import { store } from '@/store'

/** Some hold the address themselves, others in their file. */
export interface SpotPicture {
  file_path?: string
  file?: Partial<ImageRecord>
}

/** A scenic spot in a list. */
export interface Spot {
  id: Numeric
  name?: string
  /** 1 run by the operator itself, 0 by others. */
  type?: Numeric
  /** How many letters "A" it has been given. */
  star_level?: Numeric
  /** Metres, or as it is to be read. */
  distance?: Numeric
  address?: string
  /** Between commas, or a list. */
  tag?: string | string[]
  /** On the board of the most visited. */
  rank?: Numeric
  zhu_image?: SpotPicture[]
  image?: SpotPicture[]
}

export interface SpotVideo {
  id: Numeric
  remark?: string
  file?: SpotFile | SpotFile[]
}

export interface SpotFile {
  file_path?: string
  file_id?: Numeric
  visit_num?: Numeric
}

export interface SpotDetail extends Spot {
  score?: Numeric
  store_score_remark?: string
  /** On the board of the best liked: its picture and the place there. */
  is_kb?: Switch
  kb_ico?: string
  kb_rank?: Numeric
  /** The same for the most visited. */
  is_hot?: Switch
  hot_ico?: string
  hot_rank?: Numeric
  is_open?: Switch
  /** Milliseconds. */
  start_time?: Numeric
  end_time?: Numeric
  lat?: Numeric
  lng?: Numeric
  tel?: string
  fu_image?: SpotPicture[]
  /** Both HTML. */
  comment?: string
  store_introduce?: string
  platform_name?: string
  video?: SpotVideo[]
}

const PICTURES = ['zhu_image', 'image'] as const

export const fetchSpots = async (search: Record<string, unknown>) => {
  const { data } = await app._getP<PageOf<Spot> | null>('attractionList', search)
  return pageWithLists(expectRecord(data), ...PICTURES)
}

export const fetchSpot = async (query: Record<string, unknown>) => {
  const { data } = await app._postP<SpotDetail | null>('attraction.attraction/detail', query)
  return withLists(expectRecord(data), ...PICTURES, 'fu_image', 'video', 'video.file')
}

/** The operator's words for spots; kept for the next page that shows some. */
export interface SpotSetting {
  is_ziying_open?: Switch
  ziying_open_text?: string
  /** For the operator's own, and for those of others. */
  zhiying_text?: string
  jiameng_text?: string
}

export const spotSetting = () => (store.state.attractionSetting ?? {}) as SpotSetting

/** Without an answer the last ones stay. */
export const getAttractionSetting = async () => {
  const answer = await app
    ._getP<Record<string, unknown> | null>('attraction.attraction/setting')
    .catch(() => null)
  if (answer) store.commit('attractionSetting', answer.data ?? {})
}
