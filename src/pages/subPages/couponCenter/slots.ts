import { toNumber } from '@/common/values'
import type { LimitedCoupon, TimeSlot } from './api'

const TEXTS: Record<string, string> = { 0: '未开始', 1: '热抢中', 2: '已结束', [-1]: '--' }

/** The back end's clock now: it goes on in the unit in which it came. */
export const clockOf = ({ serve_time: time }: TimeSlot, passed: number) => {
  const length = String(time ?? '').length
  if (length === 10) return toNumber(time) + Math.floor(passed / 1000)
  return length === 13 ? toNumber(time) + passed : toNumber(time)
}

/** 0 not open yet, 1 open, 2 over, -1 unknown; `passed` are the milliseconds since the answer. */
export const slotStatus = (slot: TimeSlot, passed = 0) => {
  const [start, end, clock] = [toNumber(slot.start_time), toNumber(slot.end_time), clockOf(slot, passed)]
  if (!clock) return -1
  if (start > clock) return 0
  if (start && end > clock) return 1
  return end && end <= clock ? 2 : -1
}

export const slotText = (status: number) => TEXTS[status]

/** Milliseconds until the next slot opens or closes; nothing when none does. */
export const nextChange = (slots: TimeSlot[], passed: number) => {
  const waits = slots.flatMap((slot) => {
    const clock = clockOf(slot, passed)
    const unit = String(slot.serve_time ?? '').length === 10 ? 1000 : 1
    return [slot.start_time, slot.end_time].map((time) => (toNumber(time) - clock) * unit)
  })
  const ahead = waits.filter((wait) => wait > 0)
  return ahead.length ? Math.min(...ahead) : undefined
}

/** How much of a coupon is gone, in percent; -1 when nobody knows. */
export const takenShare = ({ total_num: total, receive_num: taken }: LimitedCoupon) =>
  toNumber(total) > 0 ? Math.floor(Math.min(100, (toNumber(taken) * 100) / toNumber(total))) : -1
