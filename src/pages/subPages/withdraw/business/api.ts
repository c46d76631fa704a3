import { app } from '@/common/app'
import type { Numeric } from '@/common/records'
import { expectRecord } from '@/common/values'

/** What free bills brought a merchant. */
export interface FreeBillEarnings {
  withdrawals?: Numeric
  /** Released as business goes on. */
  surplus_money?: Numeric
  total_consumption?: Numeric
  money?: Numeric
  /** HTML. */
  dealer_free_explain?: string
}

export const fetchFreeBillEarnings = async (bus_id: string) => {
  const route = 'dealerfree.Dealerfree/getBusinessDealerMoneyInfo'
  return expectRecord((await app._getP<FreeBillEarnings | null>(route, { bus_id })).data)
}
