import { formatTime } from '@/common/util'
import type { Numeric, Switch } from '@/common/records'
import { isSame, toNumber, wholeText } from '@/common/values'

export interface SaleGoods {
  goods_id: Numeric
  spike_id: Numeric
  file?: string
  goods_name?: string
  price?: Numeric
  old_price?: Numeric
  /** Put up for the sale, and left of it. */
  stock?: Numeric
  stk?: Numeric
  /** Percent sold. */
  sales_volume?: Numeric
  dealer_money?: Numeric
}

export interface SaleSlot {
  /** Unix seconds, and the slot's length in seconds. */
  spike_time: Numeric
  spike_end_time: Numeric
  /** 2: the back end counts it as ended. */
  activity_status?: Numeric
  is_distribution?: Switch
  spikeList?: SaleGoods[]
}

/** 0 before, 1 during, 2 after the sale. */
export type SaleStatus = 0 | 1 | 2

const endOf = (slot: SaleSlot) => toNumber(slot.spike_time) + toNumber(slot.spike_end_time)

/** The slot that runs or comes next; -1 when all have ended. */
export const currentSlot = (slots: SaleSlot[], now: number) => slots.findIndex((slot) => endOf(slot) >= now)

/** Seconds until the slot begins, or ends once it has begun. */
export const secondsToBoundary = (slot: SaleSlot, now: number) =>
  (toNumber(slot.spike_time) > now ? toNumber(slot.spike_time) : endOf(slot)) - now

export const slotStatus = (slot: SaleSlot, now: number): SaleStatus => {
  if (now < toNumber(slot.spike_time)) return 0
  return now > endOf(slot) || isSame(slot.activity_status, 2) ? 2 : 1
}

const STATUS_WORDS = ['未开始', '抢购中', '已结束']

/** Days from today to a moment, in the phone's own days. */
const daysAhead = (seconds: number, now: number) => {
  const midnight = (moment: number) => new Date(moment * 1000).setHours(0, 0, 0, 0)
  return Math.round((midnight(seconds) - midnight(now)) / 86400000)
}

/** What a slot's tab reads: its time, and its state or its date. */
export const slotLabels = (slot: SaleSlot, now: number) => {
  const [date, time] = formatTime(slot.spike_time, 'normal', '月').split(' ')
  const days = daysAhead(toNumber(slot.spike_time), now)
  return {
    time: days === 1 ? `明日 ${time}` : time,
    state: days === 0 || days === 1 ? STATUS_WORDS[slotStatus(slot, now)] : `${date}日`,
  }
}

export const goodsState = (goods: SaleGoods, status: SaleStatus): SaleStatus => {
  if (status === 0) return 0
  return status === 2 || toNumber(goods.stk) <= 0 ? 2 : 1
}

/** Words beside the progress bar. */
export const stockWords = (goods: SaleGoods, state: SaleStatus) => {
  if (state === 0) return `抢${goods.stock ?? 0}份`
  if (state === 1) return wholeText`剩${goods.stk}份`
  return toNumber(goods.stk) > 0 ? '下次再来' : '抢光了'
}

export const soldShare = (goods: SaleGoods, state: SaleStatus) =>
  [0, Math.min(100, toNumber(goods.sales_volume)), 100][state]
