import { app } from '@/common/app'
import type { Numeric, PageOf } from '@/common/records'
import { expectRecord, pageWithLists } from '@/common/values'

/** A kind of prepaid card that the merchant offers. */
export interface ActivityCardKind {
  id: Numeric
  card_title?: string
  card_image?: string
  status_text?: string
  card_price?: Numeric
  is_member_text?: string
  valid_time_end?: string
  /** HTML, as `remark`. */
  content?: string
  remark?: string
}

/** A card of one kind, and who holds it. */
export interface ActivityCardHolder {
  id?: Numeric
  avatarUrl?: string
  name?: string
  phone?: Numeric
  id_card?: string
  card_title?: string
  card_no?: Numeric
  reg_time?: string
}

export const fetchKinds = async (bus_id: string, page: number, list_rows = 30) => {
  const query = { list_rows, page, bus_id }
  const { data } = await app._getP<PageOf<ActivityCardKind> | null>('activityCardServer/list', query)
  return pageWithLists(data)
}

export const fetchKind = async (id: string) =>
  expectRecord((await app._getP<ActivityCardKind | null>('activityCardServer/detail', { id })).data)

export interface HolderSearch {
  bus_id: string
  keyword: string
  /** The kind's id, empty for a merchant without any. */
  activity_cid: Numeric
}

export const fetchHolders = async (search: HolderSearch, page: number) => {
  const query = { list_rows: 10, page, ...search }
  const { data } = await app._getP<PageOf<ActivityCardHolder> | null>('activityCardServer/record', query)
  return pageWithLists(data)
}
