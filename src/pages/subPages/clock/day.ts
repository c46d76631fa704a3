/*
 * Turns the answer about today's clock-in into the texts and the picture of the home page,
 * together with the weekday and the date. Missing members become empty texts; only clockId may
 * stay undefined.
 */
import { dateParts, shopTime } from '@/common/dates'
import type { Numeric } from '@/common/records'
import { firstImage, isOn, isSame } from '@/common/values'
import type { ClockInfo } from './api'

/** What the home page shows of today's clock-in. */
export interface ClockDay {
  clockId?: Numeric
  clocked: boolean
  posterId: Numeric
  posterUrl: string
  clockText: string
  btnClockGoText: string
  clockGoTip: string
  dayOfWeek: string
  date: string
}

/**
 * Sunday comes first because getDay counts from 0 on Sunday.
 */
const WEEKDAYS = ['星期日', '星期一', '星期二', '星期三', '星期四', '星期五', '星期六']

export const clockDay = (info: ClockInfo, today = shopTime()): ClockDay => {
  const { clock_id: clockId, clock_type: type } = info
  // Supplies both id and link. If it is missing, the link falls back to clock_img while posterId
  // stays empty.
  const picture = info.img?.clock_img?.[0]
  const { year, month, day } = dateParts(today)
  return {
    clockId,
    clocked: isOn(clockId),
    posterId: picture?.file_id ?? '',
    posterUrl: firstImage(picture) || (info.clock_img ?? ''),
    clockText: info.clock_text ?? '',
    btnClockGoText: isSame(type, 1) ? '早起打卡' : isSame(type, 2) ? '早睡打卡' : '',
    clockGoTip: `打卡时间：${info.clock_time ?? ''}`,
    dayOfWeek: WEEKDAYS[today.getDay()],
    date: `${year}.${month}.${day}`,
  }
}
