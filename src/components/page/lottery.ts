import { twoDigits } from '@/common/countdown'
import type { ImageRecord, Numeric, State } from '@/common/records'
import { isSame, toNumber, wholeText } from '@/common/values'

export interface Lottery {
  luck_id: Numeric
  luck_title?: string
  luck_tag?: string
  luck_periods?: unknown[]
  peridosOne?: { luck_period_id?: Numeric; lottery_time?: Numeric; period_state?: State<1 | 2 | 3> } | null
  /** 1 at a set time, 2 when enough people have joined, 3 by hand. */
  luck_mode?: State<1 | 2 | 3>
  luck_begin_number?: Numeric
  luck_begin_time?: Numeric
  hand_text?: string
  luck_count?: Numeric
  luck_price?: Numeric
  luck_state?: State<1 | 2 | 3>
  image?: ImageRecord[]
  image_img?: ImageRecord[]
  prize?: { business_name?: string; business?: { logo?: ImageRecord } }[]
}

const luckStateType: Record<string, string> = { 1: '已开奖', 2: '参与抽奖', 3: '未开始' }

const hasPeriods = (lottery: Lottery) => Boolean(lottery.luck_periods?.length)

const drawTime = (seconds: Numeric | undefined) => {
  if (!toNumber(seconds)) return undefined
  const date = new Date(toNumber(seconds) * 1000)
  const [hours, minutes] = [date.getHours(), date.getMinutes()].map(twoDigits)
  return `${date.getMonth() + 1}月${date.getDate()}日 ${hours}:${minutes}`
}

export const drawText = (lottery: Lottery) => {
  const time = hasPeriods(lottery) ? lottery.peridosOne?.lottery_time : lottery.luck_begin_time
  const texts: Record<string, string | undefined> = {
    1: wholeText`${drawTime(time)}自动开奖`,
    2: wholeText`人数满${lottery.luck_begin_number}人自动开奖`,
    3: lottery.hand_text,
  }
  return texts[String(lottery.luck_mode)] ?? ''
}

export const lotteryTag = (lottery: Lottery) =>
  hasPeriods(lottery) ? wholeText`${lottery.peridosOne?.luck_period_id}期` : lottery.luck_tag

export const lotteryState = (lottery: Lottery) => {
  const state = hasPeriods(lottery) ? lottery.peridosOne?.period_state : lottery.luck_state
  return { text: luckStateType[String(state)] ?? '', isOver: isSame(state, 1) }
}
