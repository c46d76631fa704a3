import type { Numeric } from '@/common/records'
import { formatTime } from '@/common/util'
import { isSame, listOf, wholeText } from '@/common/values'

/** How long a red packet can be used. */
export interface PacketValidity {
  /** 10 between two dates, 20 for some days from that of the receipt, anything else from the day after. */
  available_type?: Numeric
  available_time?: Numeric | Numeric[]
}

export const packetValidity = ({ available_type: type, available_time: time }: PacketValidity) => {
  if (isSame(type, 10)) {
    const dates = listOf(time as Numeric[]).map((date) => formatTime(date, 'date', '.'))
    return wholeText`有效期:${dates.filter(Boolean).join('-')}`
  }
  return wholeText`领取后${isSame(type, 20) ? '当' : '次'}日起${time}天内可用`
}
