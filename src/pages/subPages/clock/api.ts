/*
 * Talks to the back end about clocking in: today's state, goods, ranking, calendar, reminders, the
 * poster and the cards that repair a missed day. Fetchers hand out the data of an answer, with an
 * empty object, list or string where it is null, so that pages can read members at once. Paged
 * fetchers share one page size and return a sheet from untilShort. The calls that change something
 * return what the request gives, not just its data.
 */
import { app } from '@/common/app'
import { asSender } from '@/common/asker'
import { untilShort } from '@/common/pagedList'
import type { ImageRecord, Numeric, PageOf, ServerLink, State, Switch } from '@/common/records'
import type { StoredFile } from '@/common/requests'
import { listOf, withLists } from '@/common/values'
import { GOODS_LISTS, type GoodsRow } from '@/components/goods/goods'

/** "1" the clock-in of the morning, "2" that of the night. */
export type ClockType = '1' | '2'

/**
 * Members may all be absent, as after a null answer; clockDay fills the gaps.
 */
export interface ClockInfo {
  /** Today's clock-in; nothing before it is made. */
  clock_id?: Numeric
  /**
   * The first of these pictures is preferred; clock_img below is used when it yields no link.
   */
  img?: { clock_img?: ImageRecord[] }
  clock_img?: string
  clock_text?: string
  /**
   * Holds the values of ClockType, but may come as a number, so compare it with isSame.
   */
  clock_type?: Numeric
  clock_time?: string
}

/**
 * The dotted path reaches the picture list nested inside img.
 */
export const fetchClockInfo = async () => {
  const { data } = await app._getP<ClockInfo | null>('clock.Clock/getClockInfo')
  return withLists(data, 'img.clock_img') ?? {}
}

export interface ClockAd {
  id?: Numeric
  path?: ServerLink | string
  ad_img?: ImageRecord[]
}

/**
 * listOf stands outermost, so that callers can loop over the result even when data is null.
 */
export const fetchClockAds = async () =>
  listOf(withLists((await app._getP<ClockAd[] | null>('clock.Clock/getClockAd')).data, 'ad_img'))

/**
 * Both the listRow asked of the back end and the row count given to untilShort. The two have to
 * agree, or a full page could be taken for a short one.
 */
const ROWS = 10

const rowsOf = <Row>(data: PageOf<Row> | null | undefined, page: number) => untilShort(data?.data, page, ROWS)

/**
 * Only the rows are replaced; whatever else untilShort put on the sheet is kept.
 */
export const fetchClockGoods = async (page: number) => {
  const query = { page, listRow: ROWS }
  const { data } = await app._getP<PageOf<GoodsRow> | null>('clock.Clock/getClockGoodsList', query)
  const sheet = rowsOf(data, page)
  return { ...sheet, data: withLists(sheet.data, ...GOODS_LISTS) }
}

/**
 * What may be sent along with a clock-in. Without a look, clockIn sends an empty object.
 */
interface Look {
  file_id?: Numeric
  clock_text?: string
  referee_id?: string
}

/** In the calendar people clock in without a picture. */
export const clockIn = (look?: Look, ask = app._getP) => ask('clock.Clock/userClock', { ...look })

export interface RankRecord {
  user_id?: Numeric
  avatarUrl?: string
  nickName?: string
  clock_time?: string
}

export interface Ranking {
  list?: RankRecord[]
  /**
   * Whoever is looking, with his own place; it can be a text such as "-" while he has none.
   */
  user?: RankRecord & { Ranking?: Numeric }
}

/**
 * The type is a plain string rather than a ClockType because it may be sent empty.
 */
export const fetchRanking = async (clock_type = '') => {
  const { data } = await app._getP<Ranking | null>('clock.Clock/getRankingList', { clock_type })
  return withLists(data, 'list') ?? {}
}

/**
 * Here data is the text itself, not a record.
 */
export const fetchInvitePoster = async () =>
  (await app._getP<string | null>('clock.Clock/getClockInvitePoster')).data ?? ''

export interface ClockUser {
  avatarUrl?: string
  nickName?: string
  /** Days with a clock-in of the morning, and of the night. */
  m_count?: Numeric
  n_count?: Numeric
  /** Days with a clock-in, for the calendar. */
  count?: Numeric
}

/**
 * A caller can pass another way of asking, as with clockIn.
 */
export const fetchClockUser = async (ask = app._getP) =>
  (await ask<ClockUser | null>('clock.Clock/clockUserInfo')).data ?? {}

export interface DayCell {
  name?: string
  date?: string
  /** 1 signed, 2 missed. */
  is_clock?: State<1 | 2>
  is_today?: Switch
}

export interface ClockCalendar {
  clock_list?: DayCell[]
  /**
   * Left unknown, so its value has to be checked or converted before use.
   */
  is_clock?: unknown
  /** HTML. */
  remark?: string
}

export const fetchCalendar = async () =>
  withLists((await app._getP<ClockCalendar | null>('clock.Clock/clockList')).data, 'clock_list') ?? {}

/** When to be reminded: switches are 1 or 0, times "06:30". */
export interface Reminders {
  is_morning_remind: Switch
  morning_remind_time: string
  is_night_remind: Switch
  night_remind_time: string
}

/** Whoever has never asked for one has no record. */
export const fetchReminders = async () =>
  (await app._getP<Partial<Reminders> | null>('clock.Clock/getUserClockRemind')).data ?? {}

/**
 * The form is copied inside the callback, so the request carries its values as they stand when
 * asSender runs it.
 */
export const saveReminders = (form: Reminders) =>
  asSender(() => app._getP('clock.Clock/editUserClockRemind', { ...form }))

/** What the poster of a clock-in says. */
export interface PosterInfo {
  avatarUrl?: string
  one?: string
  two?: Numeric
  three?: string
  four?: string
  five?: string
  week?: string
  clock_date?: string
  qr?: string
  scan_code?: string
  /**
   * Background for as long as neither a library picture nor an own one is chosen.
   */
  img?: string
  /**
   * Sent back as the picture's id in that same case.
   */
  file_id?: Numeric
  /**
   * The words used when no sentence is chosen and none has been written.
   */
  clock_text?: string
}

export const fetchPosterInfo = async (clock_id: string) =>
  (await app._postP<PosterInfo | null>('clock.Clock/getAssemblyClockInfo', { clock_id })).data ?? {}

export interface PictureCategory {
  id: Numeric
  type_name?: string
}

export const fetchCategories = async (clock_id: string) =>
  listOf((await app._postP<PictureCategory[] | null>('clock.Clock/getClockTypeAll', { clock_id })).data)

export interface Sentence {
  id: Numeric
  clock_text?: string
}

/**
 * Sentences carry no pictures, so the sheet needs no withLists here.
 */
export const fetchSentences = async (page: number) => {
  const query = { page, listRow: ROWS }
  return rowsOf((await app._postP<PageOf<Sentence> | null>('clock.Clock/getClockTextPage', query)).data, page)
}

export interface LibraryPicture {
  file_id: Numeric
  clock_img?: ImageRecord[]
}

/**
 * Pages like fetchSentences, with the id added to each query.
 */
export const fetchPictures = async (page: number, id: Numeric) => {
  const query = { page, listRow: ROWS, id }
  const { data } = await app._postP<PageOf<LibraryPicture> | null>('clock.Clock/getClockImgPage', query)
  const sheet = rowsOf(data, page)
  return { ...sheet, data: withLists(sheet.data, 'clock_img') }
}

/**
 * The poster needs just these two: the path to show the picture, the id to send it.
 */
export type OwnPicture = Pick<StoredFile, 'file_id' | 'file_path'>

export interface RepairInfo {
  /** Cards held. */
  card_num?: Numeric
  continuity_morning_day?: Numeric
  continuity_night_day?: Numeric
  invite_open?: Switch
  invite_num?: Numeric
  invite_num_progress?: Numeric
  /** Invited in all. */
  inviteing?: Numeric
  cumulative?: Numeric
  cumulative_clock_num?: Numeric
  /**
   * Progress towards a card: 3 of 10 shows as 30 percent and "3/10".
   */
  cumulative_clock_progress?: Numeric
  /**
   * The three continuity_m members belong to the run of mornings, the continuity_n ones to that of
   * nights.
   */
  continuity_m?: Numeric
  continuity_m_clock_num?: Numeric
  continuity_m_clock_progress?: Numeric
  continuity_n?: Numeric
  continuity_n_clock_num?: Numeric
  continuity_n_clock_progress?: Numeric
  /** Points for a card. */
  integral?: Numeric
  /**
   * Points the user holds; measured against the price above, so 1250 at a price of 500 gives 250
   * percent.
   */
  user_integral?: Numeric
}

export const fetchRepairInfo = async () =>
  (await app._getP<RepairInfo | null>('clock.Clock/repairClockInfo')).data ?? {}

export interface InvitedUser {
  id?: Numeric
  avatarUrl?: string
}

export const fetchInvitedUsers = async () =>
  listOf((await app._getP<InvitedUser[] | null>('clock.Clock/seeInviteUser')).data)

/**
 * The ClockType says whether a morning or a night is repaired; no date is sent.
 */
export const repairClock = (clock_type: ClockType) => app._getP('clock.Clock/repairClock', { clock_type })

/**
 * Sends neither an amount nor a price; what a card costs comes from the back end, as integral in
 * RepairInfo.
 */
export const exchangePoints = () => app._getP('clock.Clock/integralExchange')
