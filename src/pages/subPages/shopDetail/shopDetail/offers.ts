import { sharedNow } from '@/common/clock'
import { toNumber } from '@/common/values'
import type { OfferTimes } from '@/components/shop/api'

const KINDS = ['普通营销', '秒杀', '拼团', '抽奖']

export const offerKind = (type: unknown) => KINDS[Number(type)] ?? '砍价'

/** What an offer's time says now; `seconds` run until its start or its end. */
export const offerState = ({ start_time, end_time }: OfferTimes = {}, now = sharedNow()) => {
  const [start, end] = [toNumber(start_time) * 1000, toNumber(end_time) * 1000]
  if (now < start) return { isOn: false, state: '未开始', caption: '距开始', seconds: (start - now) / 1000 }
  if (now < end) return { isOn: true, state: '进行中', caption: '距结束', seconds: (end - now) / 1000 }
  return { isOn: false, state: '已结束', caption: '已结束', seconds: 0 }
}
