import { fromCents, toCents } from '@/common/money'
import type { Numeric } from '@/common/records'
import { isSame } from '@/common/values'
import type { Movement } from '../components/WalletRow.vue'
import type { BalanceRow } from '../store/api'

const [LEAST, MOST] = [1000, 500_000]

/** At most what one withdrawal may take. */
export const wholeBalance = (balance?: Numeric) =>
  toCents(balance) > MOST ? '5000' : fromCents(Math.max(0, toCents(balance)))

export const isAllowed = (amount: string) =>
  /^\d+(\.\d{1,2})?$/.test(amount) && toCents(amount) >= LEAST && toCents(amount) <= MOST

const STATES: Record<string, string> = { 1: '申请通过', 2: '待审核', 3: '已驳回', 4: '实际到账' }

const amountOf = ({ balance }: BalanceRow) => String(balance || '0.0')

export const incomeOf = (row: BalanceRow): Movement => ({
  title: row.content ?? '',
  amount: `+${amountOf(row)}`,
  isIncome: true,
  times: [row.create_time],
})

export const withdrawalOf = (row: BalanceRow): Movement => ({
  title: row.content || '申请提现',
  amount: amountOf(row),
  state: STATES[String(row.withdrawal_status)] ?? '',
  arrived: isSame(row.withdrawal_status, 4) ? amountOf(row) : undefined,
  times: [row.create_time, row.withdrawal_time],
})
