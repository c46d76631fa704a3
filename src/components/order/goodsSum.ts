import { fromCents, toCents } from '@/common/money'
import type { Numeric } from '@/common/records'
import { isMissing, toNumber } from '@/common/values'

interface Row {
  total_num?: Numeric
  total_pay_price?: Numeric
}

/** What the goods rows of an order come to. A price that is missing leaves out the amount: it would be too low. */
export const sumOf = (rows: Row[]): Row => {
  if (rows.length === 1) return rows[0]
  const prices = rows.map(({ total_pay_price: price }) => price)
  return {
    total_num: rows.reduce((sum, { total_num: count }) => sum + toNumber(count), 0),
    total_pay_price: prices.some(isMissing)
      ? ''
      : fromCents(prices.reduce<number>((sum, price) => sum + toCents(price), 0)),
  }
}
