import { sharedNow } from '@/common/clock'
import { isSame, toNumber } from '@/common/values'
import type { BagAnswer, ThemeFestival } from './api'

export const isOnSale = ({ start_time, end_time }: ThemeFestival, now = sharedNow()) =>
  toNumber(start_time) * 1000 <= now && now < toNumber(end_time) * 1000

/** Who hasn't followed the operator's account can't buy what is for its followers. */
export const isHeldBack = ({ data, have_in_wechat }: BagAnswer) =>
  isSame(data?.handle, 2) && isSame(have_in_wechat, 2)
