import { fromCents, toCents } from '@/common/money'
import { isMainlandMobile } from '@/common/phoneRules'
import type { Numeric } from '@/common/records'
import { choicesOf, isMissing, isSame, listOf } from '@/common/values'
import type { FaceValue, Quote, TopUpSetting } from './api'

export interface TopUpKind {
  /** The back end's number for it. */
  id: string
  title: string
  values: FaceValue[]
  /** HTML. */
  rules: string
}

/** Fast or slow, as far as the operator offers them. */
export const kindsOf = (setting: TopUpSetting | null): TopUpKind[] => {
  const { recharge_type: types, face_values: values, fast_tip = '', slow_tip = '' } = setting ?? {}
  const onSale = (items?: FaceValue[]) => listOf(items).filter(({ is_open: isOpen }) => isSame(isOpen, 1))
  const kinds = [
    { id: '1', title: '快充', values: onSale(values?.fast), rules: fast_tip },
    { id: '2', title: '慢充', values: onSale(values?.slow), rules: slow_tip },
  ]
  return (choicesOf(types) ?? []).flatMap((type) => kinds.find(({ id }) => isSame(id, type)) ?? [])
}

export const memberPrice = ({ vip_is_open: isOpen, vip_price: price }: FaceValue) =>
  isSame(isOpen, 1) ? price : undefined

export const totalOf = ({ pay_price: price }: Quote): Numeric => (isMissing(price) ? '0.00' : price)

/** "4.5", without zeros at its end, but "0.00" for no discount. */
export const discountOf = ({ vip_coupon_money: member, coupon_price: coupon }: Quote) => {
  const sum = isMissing(member) || isMissing(coupon) ? 0 : toCents(member) + toCents(coupon)
  return sum ? String(Number(fromCents(sum))) : '0.00'
}

export interface TopUpForm {
  mobile: string
  amount: Numeric
  recharge_type: Numeric
}

/** Why this can't be paid; empty when it can. */
export const faultOf = ({ mobile, amount, recharge_type: type }: TopUpForm) => {
  if (!mobile) return '请填写手机号'
  if (!isMainlandMobile(mobile)) return '手机号码格式不正确'
  if (isMissing(amount)) return '请选择充值金额'
  return isMissing(type) ? '请选择快充或者慢充' : ''
}
