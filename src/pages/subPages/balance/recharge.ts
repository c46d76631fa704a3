import { fromCents, toCents } from '@/common/money'
import type { Numeric } from '@/common/records'
import { removePoint } from '@/common/util'
import type { RechargePlan } from './api'

export const faceValue = ({ balance, money }: RechargePlan) =>
  removePoint(fromCents(toCents(balance) + toCents(money)))

/** Why this can't be paid; empty when it can. The amount of a plan is a number, a typed one a text. */
export const rechargeFault = (isTyping: boolean, amount: Numeric) => {
  if (isTyping && amount === 0) return '请输入充值金额'
  const isAmount = /^(\d+\.?\d*|\.\d+)$/.test(String(amount))
  return isAmount && Number(amount) > 0.01 ? '' : '充值金额需大于0.01'
}
