import { shopMoment } from '@/common/dates'
import { fromCents, toCents } from '@/common/money'
import type { Numeric } from '@/common/records'
import { isMissing, isSame } from '@/common/values'
import type { AppliedRoom, LiveApplication, LiveSetting } from './api'

export const ANCHORS = ['平台主播', '自带主播']

export const emptyForm = () => ({
  /** Its place among `ANCHORS`. */
  anchor: 0 as Numeric,
  apply_user_name: '',
  notes: '',
  start: '',
  end: '',
  anchor_name: '',
  anchor_wechat: '',
})

export type LiveForm = ReturnType<typeof emptyForm>

export const isComplete = ({ apply_user_name, notes, start, end, anchor_name, anchor_wechat }: LiveForm) =>
  [apply_user_name, notes, start, end, anchor_name, anchor_wechat].every((text) => text.trim())

export const toApplication = (
  { anchor, start, end, apply_user_name, notes, anchor_name, anchor_wechat }: LiveForm,
  bus_id?: Numeric,
): LiveApplication => ({
  bus_id,
  type: Number(anchor) + 1,
  start_time: shopMoment(start),
  end_time: shopMoment(end),
  apply_user_name,
  notes,
  anchor_name,
  anchor_wechat,
})

export const isCharged = ({ open_pay }: LiveSetting) => isSame(open_pay, 1)

/** Empty where nothing is charged or no price is told; an anchor of the operator costs extra. */
export const feeOf = (setting: LiveSetting = {}, anchor: Numeric) => {
  const { live_room_cost: room, live_actor_cost: actor } = setting
  const extra = isSame(anchor, 0) ? actor : undefined
  if (!isCharged(setting) || (isMissing(room) && isMissing(extra))) return ''
  return fromCents(toCents(room) + toCents(extra))
}

const STATES: Record<string, string> = { 1: '通过', 2: '待审核', 3: '删除', 4: '驳回' }
const PAYMENTS: Record<string, string> = { 10: '未付款', 20: '已付款', 30: '已退款' }

/** What a record says of its review and its payment. */
export const standing = ({ status, pay_price: price, pay_status: payment }: AppliedRoom) => ({
  state: STATES[String(status)] ?? '',
  isGranted: isSame(status, 1),
  payment: toCents(price) ? [PAYMENTS[String(payment)], `${price}元`].filter(Boolean).join('：') : '',
  isPaidBack: Boolean(toCents(price)) && isSame(status, 4) && isSame(payment, 20),
})
