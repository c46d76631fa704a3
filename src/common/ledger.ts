import type { Numeric } from './records'
import { formatTime } from './util'
import { isSame } from './values'

/** A movement of points or money. */
export interface LedgerRecord {
  /** Unix seconds. */
  pay_time?: Numeric
  /** 2 taken off, 3 an amount with its own sign, anything else added. */
  types?: Numeric
  update_money?: Numeric
  explain?: string
}

const signed = (amount: string, types?: Numeric) =>
  !amount || isSame(types, 2) || (isSame(types, 3) && /[-+]/.test(amount)) ? amount : `+${amount}`

export const ledgerRow = ({
  pay_time: time = '',
  types,
  update_money: amount = '',
  explain,
}: LedgerRecord) => ({
  time: formatTime(time, 'info', '-'),
  amount: signed(String(amount), types),
  explain: explain || (isSame(types, 2) ? '后台扣款' : '后台充值'),
})
