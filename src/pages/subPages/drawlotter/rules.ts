import { twoDigits } from '@/common/countdown'
import { sharedNow } from '@/common/clock'
import { toCents, fromCents } from '@/common/money'
import { toMilliseconds } from '@/common/dates'
import { isMember, told } from '@/common/person'
import type { Shortcut } from '@/common/records'
import { formatTime } from '@/common/util'
import { isMissing, isOn, isRecord, isSame, isZero, listOf, toNumber, wholeText } from '@/common/values'
import { DEFAULT_SHORTCUTS } from '@/components/bar/shortcuts'
import type { JoinNote, Lottery, LotteryGoods, LotteryPeriod, PrizeCode } from './api'

/** What a lottery page shows and offers, by its record. There are two layouts; the first is the usual one. */
export type Layout = 'first' | 'second'

export type DrawState = 'drawn' | 'running' | 'coming' | 'unknown'

const STATES: Record<string, DrawState> = { 1: 'drawn', 2: 'running', 3: 'coming' }

export const hasPeriods = ({ periods }: Lottery) => Boolean(periods?.length)

/** A lottery with periods that was opened without one of them has no state. */
export const stateOf = (lottery: Lottery, period?: LotteryPeriod): DrawState =>
  STATES[String(hasPeriods(lottery) ? period?.period_state : lottery.luck_state)] ?? 'unknown'

/** One that was drawn (1) or runs (2): people come by old links, and by the code that stands on a counter the whole year. */
export const periodIn = (state: 1 | 2, { periods }: Lottery) =>
  periods?.find(({ period_state }) => isSame(period_state, state))

/**
 * Seconds to the start or to the draw, whichever the back end says is next; the phone's clock may be wrong. Nothing where
 * no time is known.
 */
export const secondsLeft = (lottery: Lottery, period?: LotteryPeriod, now = sharedNow()) => {
  const state = stateOf(lottery, period)
  const [start, end] = hasPeriods(lottery)
    ? [period?.start_time, period?.lottery_time]
    : [lottery.luck_start_time, lottery.luck_end_time]
  const next = { coming: start, running: end, drawn: now, unknown: 0 }[state]
  if (!isOn(next)) return undefined
  return Math.max(0, Math.ceil((toMilliseconds(next) - now) / 1000))
}

/** "2026年3月5日 09:05" */
export const drawDay = (time: unknown) => {
  const date = new Date(toMilliseconds(time))
  if (!date.getTime()) return ''
  const day = `${date.getFullYear()}年${date.getMonth() + 1}月${date.getDate()}日`
  return `${day} ${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`
}

/** How and when it is drawn. */
export const drawRule = (lottery: Lottery, period?: LotteryPeriod, layout: Layout = 'first') => {
  const time = hasPeriods(lottery) ? drawDay(period?.lottery_time) : lottery.luck_begin_time
  const rules: Record<string, string | undefined> = {
    1: wholeText`${time}自动开奖`,
    2: wholeText`人数满${lottery.luck_begin_number}人自动开奖`,
    3: layout === 'first' ? lottery.hand_text : '手动开奖',
  }
  return rules[String(lottery.luck_mode)] ?? ''
}

/** What stands over the draw: words, with a clock or how many have joined. */
export interface Status {
  text: string
  shows?: 'clock' | 'progress'
}

const CLOSED = '活动已结束'

const firstStatus = (lottery: Lottery, state: DrawState, now: number): Status | null => {
  const { luck_mode: mode, luck_begin_number: need, enjoyed_num: joined = 0 } = lottery
  if (state === 'drawn') {
    if (isSame(mode, 2)) return { text: `人数满${need ?? 0}人自动开奖（${joined}/${need ?? 0}）` }
    return { text: CLOSED, shows: isSame(mode, 1) ? 'clock' : undefined }
  }
  const isAhead = state === 'coming' || (state === 'unknown' && isSame(lottery.luck_state, 3))
  if (isAhead) {
    const isAnnounced = !hasPeriods(lottery) || toMilliseconds(lottery.luck_before_start_time) <= now
    return isAnnounced ? { text: '距抽奖开始', shows: 'clock' } : null
  }
  if (isSame(mode, 2)) return { text: `已参与${joined}人`, shows: 'progress' }
  if (state !== 'running') return null
  return { text: isSame(mode, 1) ? '抽奖倒计时' : '预计结束时间：', shows: 'clock' }
}

export const statusOf = (
  lottery: Lottery,
  state: DrawState,
  layout: Layout = 'first',
  now = sharedNow(),
): Status | null => {
  if (layout === 'first') return firstStatus(lottery, state, now)
  if (state === 'drawn') return null
  const isAhead = state === 'coming' || (isSame(lottery.luck_mode, 1) && isSame(lottery.luck_state, 3))
  return { text: isAhead ? '抽奖倒计时' : '抽奖进行中', shows: 'clock' }
}

/** Per cent, with one decimal. */
export const progressOf = ({ enjoyed_num, luck_begin_number }: Lottery) => {
  const need = toNumber(luck_begin_number)
  return need ? Math.round((toNumber(enjoyed_num) / need) * 1000) / 10 : 0
}

/** Few notes take turns as if there were three. */
export const paddedNotes = (notes: JoinNote[] = []) => {
  const [first, second = first] = notes
  return notes.length === 1 || notes.length === 2 ? [first, second, first] : notes
}

/** What buying the goods saves; each layout counts its own way. */
export const savingOf = ({ goods = {} }: LotteryGoods, layout: Layout = 'first') => {
  const { savings_price: saving, goods_price: price, member_price: lower } = goods
  if (layout === 'first') return isMissing(saving) || toNumber(saving) < 0 ? '' : String(saving)
  if (isMissing(price) || isMissing(lower)) return ''
  const cents = toCents(price) - toCents(lower)
  return cents > 0 ? String(Number(fromCents(cents))) : ''
}

/** The second layout offers goods only to whoever can still join, or after the draw of a period. */
export const offersGoods = (lottery: Lottery, state: DrawState, layout: Layout = 'first') => {
  if (layout === 'first') return true
  return state === 'drawn' ? hasPeriods(lottery) : state === 'running' && !lottery.code?.length
}

/** Unless it comes first, a share button is called "分享". */
export const shortcutsOf = (own?: Shortcut[]): Shortcut[] => {
  const shortcuts = listOf(own).length ? listOf(own) : DEFAULT_SHORTCUTS
  const isReward = ({ type }: Shortcut) => isSame(type, 5)
  const isFirst = isReward(shortcuts[0])
  return shortcuts.map((one) => (isReward(one) && !isFirst ? { ...one, input: '分享' } : one))
}

export type Action = 'closed' | 'prize' | 'remind' | 'reminded' | 'invite' | 'review'

/** The buttons at the right of the footer. */
export const actionsOf = (lottery: Lottery, state: DrawState, layout: Layout = 'first'): Action[] => {
  const hasWon = Boolean(lottery.my_luck_code)
  const outcome = hasWon ? 'prize' : 'closed'
  if (layout === 'second') {
    if (state !== 'drawn') return ['review', 'invite']
    return hasWon ? ['review', 'prize'] : ['review', 'closed', 'invite']
  }
  if (state === 'drawn') return [outcome]
  if (state === 'coming') {
    if (isSame(lottery.subscribe_start, 1)) return ['reminded']
    return isZero(lottery, 'subscribe_start') ? ['remind'] : []
  }
  return state === 'running' && (!hasPeriods(lottery) || isSame(lottery.luck_fission, 1)) ? ['invite'] : []
}

/** How many codes friends bring to this person: each of them, and all together. */
export const friendCodes = (lottery: Lottery) => {
  const isForMembers = isSame(lottery.luck_vip_right, 1) && isMember(told(lottery, 'is_vip')) === 'yes'
  return isForMembers
    ? { each: lottery.luck_vip_invite, most: lottery.luck_vip_invite_max }
    : { each: lottery.luck_give_number, most: lottery.luck_code_max }
}

/** The rule for everybody, and the one for members. */
export const inviteRules = (lottery: Lottery) => [
  isSame(lottery.luck_fission, 1)
    ? wholeText`普通用户每邀一位好友得${lottery.luck_give_number}个抽奖码，最多得${lottery.luck_code_max}个抽奖码`
    : '',
  isSame(lottery.luck_vip_right, 1)
    ? wholeText`会员用户每邀一位好友得${lottery.luck_vip_invite}个抽奖码，最多得${lottery.luck_vip_invite_max}个抽奖码`
    : '',
]

/** A membership is offered where it brings prizes or codes. */
export const offersMembership = (lottery: Lottery) =>
  isSame(lottery.luck_vip_right, 1) &&
  (isSame(lottery.luck_fission, 1) || Boolean(lottery.prize?.some(({ is_vip }) => isSame(is_vip, 1))))

/** How a past period was drawn. */
export const reviewRule = (
  { luck_mode: mode, luck_begin_number: need }: Partial<Lottery>,
  period: LotteryPeriod,
) => {
  const rules: Record<string, string> = {
    1: wholeText`${formatTime(period.lottery_time ?? '', 'normal')}自动开奖`,
    2: wholeText`参与达到${need}人自动开奖`,
    3: '手动开奖',
  }
  return rules[String(mode)] ?? ''
}

/** In a record, `surplus_number` stands beside the codes. */
export const codesOf = (codes: PrizeCode[] | Record<string, unknown> = []) =>
  Object.values(codes).filter(isRecord) as PrizeCode[]

/** Where the row at `place` stands after a new reading. If it is gone, its place is kept as far as there are rows. */
export const lastingPlace = <Row>(before: Row[], rows: Row[], place: number, idOf: (row: Row) => unknown) => {
  const found = before[place] ? rows.findIndex((row) => isSame(idOf(row), idOf(before[place]))) : -1
  return found < 0 ? Math.max(0, Math.min(place, rows.length - 1)) : found
}
