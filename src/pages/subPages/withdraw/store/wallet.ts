import { dateParts } from '@/common/dates'
import { removePoint } from '@/common/util'
import { isMissing, isSame, wholeText } from '@/common/values'
import type { Movement } from '../components/WalletRow.vue'
import type { BankAccount, WalletRow, WalletSetting } from './api'

/**
 * `sent`: the back end wants the current month without a zero in front, but takes a chosen one as the picker writes it.
 */
export const currentMonth = (today: Date) => {
  const { year, month } = dateParts(today)
  return { shown: `${year}-${month}`, sent: `${year}-${Number(month)}` }
}

/** Until the next withdrawal is allowed; 0 when it is now. */
export const daysToWait = ({ last_time: last, withdrawal_rate: rate }: WalletSetting) => {
  // As a text the last one was today; the number 0 says that there has been none.
  const hasLast = typeof last === 'string' ? last !== '' : typeof last === 'number' && last !== 0
  return hasLast && typeof rate === 'string' ? Math.max(0, removePoint(Number(rate) - Number(last))) : 0
}

/** Which card is on record, as its owner knows it; empty for none. */
export const cardOf = ({ bank_id: bank, bank_name: name, bank_num: card }: BankAccount = {}) => {
  const isComplete = !isMissing(bank) && !isSame(bank, -1) && name && !isMissing(card) && !isSame(card, 0)
  return isComplete ? `尾号${String(card).slice(-4)} ${name}` : ''
}

const STATES: Record<string, string> = { 1: '待审核', 2: '待打款', 3: '已发放余额', 4: '驳回' }

export const saleOf = ({ goods_name: title = '', money, create_time: time }: WalletRow): Movement => ({
  title,
  amount: wholeText`+${money}`,
  isIncome: true,
  times: [time],
})

export const withdrawalOf = (row: WalletRow): Movement => ({
  title: '申请金额',
  amount: String(row.apply_pay ?? ''),
  state: STATES[String(row.status)] ?? '',
  arrived: isSame(row.status, 3) ? String(row.deserved_pay ?? '') : undefined,
  times: [row.create_time, row.update_time],
})
