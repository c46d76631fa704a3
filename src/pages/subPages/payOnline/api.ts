import { app } from '@/common/app'
import type { Numeric, Switch } from '@/common/records'
import { UNASKED } from '@/common/requests'
import { isOn, withLists } from '@/common/values'
import type { UserCoupon } from '@/components/coupon/userCoupon'

export type BillCoupon = UserCoupon & { coupon_id: Numeric }

/** The merchant to be paid, and what the person can use there. */
export interface PayInfo {
  business_logo?: string
  business_name?: string
  business_id?: Numeric
  coupon?: BillCoupon[]
  is_mandatory_phone?: Switch
  /** HTML. */
  explain?: string
}

export const fetchPayInfo = async (id: string) => {
  const { data } = await app._postP<PayInfo | null>('payonline.PayOnline/payInfo', { id })
  return data?.business_id ? withLists(data, 'coupon') : null
}

export interface Quote {
  payment_amount?: Numeric
  integral_deduct?: Numeric
  vip_deduct?: Numeric
}

/** Nobody has to hear of a refused coupon: the bill can be paid without it. */
export const fetchQuote = async (bill: Record<string, unknown>) => {
  const route = 'payonline.PayOnline/calculatedAmount'
  return (await app._postP<Quote | null>(route, bill, isOn(bill.coupon_id) ? UNASKED : undefined)).data ?? {}
}
