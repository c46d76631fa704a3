import { toMilliseconds } from '@/common/dates'
import { toNumber } from '@/common/values'
import type { LimitedCoupon, TimeSlot } from './api'

const TEXTS: Record<string, string> = { 0: '未开始', 1: '热抢中', 2: '已结束', [-1]: '--' }

/** In milliseconds, 0 where there is none. */
const momentOf = (time: unknown) => (toNumber(time) ? toMilliseconds(time) : 0)

/** 0 not open yet, 1 open, 2 over, -1 unknown; `passed` are the milliseconds since the answer. */
export const slotStatus = ({ start_time, end_time, serve_time }: TimeSlot, passed = 0) => {
  const [start, end, answered] = [start_time, end_time, serve_time].map(momentOf)
  const clock = answered + passed
  if (!answered) return -1
  if (start > clock) return 0
  if (start && end > clock) return 1
  return end && end <= clock ? 2 : -1
}

export const slotText = (status: number) => TEXTS[status]

/** Milliseconds until the next slot opens or closes; nothing when none does. */
export const nextChange = (slots: TimeSlot[], passed: number) => {
  const waits = slots.flatMap(({ start_time, end_time, serve_time }) =>
    [start_time, end_time].map((time) => momentOf(time) - momentOf(serve_time) - passed),
  )
  const ahead = waits.filter((wait) => wait > 0)
  return ahead.length ? Math.min(...ahead) : undefined
}

/** How much of a coupon is gone, in percent; -1 when nobody knows. */
export const takenShare = ({ total_num: total, receive_num: taken }: LimitedCoupon) =>
  toNumber(total) > 0 ? Math.floor(Math.min(100, (toNumber(taken) * 100) / toNumber(total))) : -1
