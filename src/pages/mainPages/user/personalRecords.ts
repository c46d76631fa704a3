import { app } from '@/common/app'
import type { Numeric, PageOf, Switch } from '@/common/records'
import { listOf, withLists } from '@/common/values'

export interface NoticeType {
  type: Numeric
  name: string
}

export interface Notice {
  id: Numeric
  type: Numeric
  create_time?: string
  content?: string
}

export const fetchNoticeTypes = async () =>
  listOf((await app._getP<NoticeType[] | null>('user.InMail/getType')).data)

export const fetchNotices = async (type: Numeric) => {
  const { data } = await app._getP<PageOf<Notice> | null>('user.InMail/getList', { page: 1, size: 30, type })
  return listOf(data?.data)
}

/** A visit to a scenic spot. */
export interface Footprint {
  /** "YYYY-MM-DD" */
  dateint?: string
  attraction?: { image?: string; name?: string }
  province?: string
  city?: string
}

export interface Footprints {
  attractionCount?: Numeric
  provinceCount?: Numeric
  cityCount?: Numeric
  list?: PageOf<Footprint>
}

/** All of them come at once. */
export const fetchFootprints = async () => {
  const { list, ...counts } = (await app._getP<Footprints | null>('footprint')).data ?? {}
  return { ...counts, data: listOf(list?.data), last_page: 1 }
}

export interface CreditService {
  name?: string
  desc?: string
  icon?: string
  small_icon?: string
  is_used?: Switch
}

export interface CreditRecord {
  e_credit_score?: Numeric
  last_update_time?: string
  total_num?: Numeric
  success_num?: Numeric
  add_score?: Numeric
  service?: CreditService[]
}

export const fetchCredit = async () =>
  withLists((await app._postP<CreditRecord | null>('user.ECreditScore/getData')).data, 'service') ?? {}
