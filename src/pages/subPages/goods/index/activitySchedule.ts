import { reactive } from 'vue'
import { app } from '@/common/app'
import { now } from '@/common/dates'
import type { Numeric } from '@/common/records'
import { toNumber } from '@/common/values'
import type { GoodsRecord } from './goodsRecord'

export interface ActivityState {
  status: number
  leftTime: number
  /** Seconds to the start, while the sale asks for attention. */
  etLeftTime?: number
  type: '' | 'spike' | 'group' | 'bargain'
}

interface Times {
  start_time?: Numeric
  end_time?: Numeric
  et_time?: Numeric
}

/** Rounded to seconds, a countdown ends up to this much early: asked then, the back end still has the old price. */
const ROUNDING = 500

/** When the flash sale, the group or the bargain of the goods begins and ends. */
export class ActivitySchedule {
  activityStatus: ActivityState = { status: 0, leftTime: 0, type: '' }
  private timer = 0

  constructor(private goods: GoodsRecord) {}

  judgeActivities() {
    const { detail, group_id, groupData: group, spike_id, isBargain, bargainData: bargain } = this.goods
    // Goods without an activity, or with none any more, are sold as ever.
    this.activityStatus = { status: 0, leftTime: 0, type: '' }
    if (group_id && group)
      this.setActivityCutTime('group', { start_time: group.stime, end_time: group.etime })
    if (spike_id && detail) this.setActivityCutTime('spike', detail)
    if (isBargain && bargain) this.setActivityCutTime('bargain', bargain)
  }

  onActivityEnd() {
    const { type, status, etLeftTime } = this.activityStatus
    if (type !== 'spike') return this.judgeActivities()
    const kind = status === 0 && etLeftTime ? 'notice' : 'spike'
    this.stop()
    this.timer = window.setTimeout(() => this.goods.reload(kind), ROUNDING)
  }

  stop() {
    clearTimeout(this.timer)
  }

  private setActivityCutTime(
    type: ActivityState['type'],
    { start_time: start, end_time: end, et_time: notice }: Times,
  ) {
    const { status, leftTime } = app.getActivityStatus(start, end)
    const isNotice = status === 0 && Boolean(toNumber(notice)) && now() >= toNumber(notice)
    this.activityStatus = { status, leftTime, type, etLeftTime: isNotice ? leftTime : undefined }
  }
}

export const activitySchedule = (goods: GoodsRecord) =>
  reactive(new ActivitySchedule(goods)) as ActivitySchedule
