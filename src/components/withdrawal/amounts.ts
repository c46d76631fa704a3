import { timesRate, toCents } from '@/common/money'
import type { Numeric } from '@/common/records'

const MOST = 5000

interface Limits {
  least: Numeric
  balance: Numeric
}

/** Why this amount can't be withdrawn; empty when it can. */
export const amountFault = (amount: string, { least, balance }: Limits) => {
  if (!/^(0|[1-9]\d*)(\.\d{1,2})?$/.test(amount)) return '请输入合法数字,最多两位小数'
  const cents = toCents(amount)
  if (cents < toCents(least)) return `最低提现额度为${least}元`
  if (!cents) return '请输入提现金额'
  if (cents > toCents(balance)) return `最高提现额度为${balance}元`
  return cents > toCents(MOST) ? `最高提现额度为${MOST}元` : ''
}

/** In cents; the rate comes in percent. */
export const feeOf = (amount: string, rate: unknown) =>
  Number.isNaN(Number(amount)) ? 0 : timesRate(toCents(amount), rate, 100)
