import { app } from '@/common/app'
import type { Numeric } from '@/common/records'
import { withLists } from '@/common/values'

export interface RechargePlan {
  /** What is paid. */
  balance?: Numeric
  /** What comes on top. */
  money?: Numeric
}

export const fetchRechargePlans = async () => {
  const { data } = await app._getP<{ meal?: RechargePlan[] } | null>('balance.Balance/balanceIndex')
  return withLists(data, 'meal')?.meal ?? []
}

export const withdrawBalance = (money: string) =>
  app._getP<string | null>('balance.Balance/withdraw', { money, pay_type: 10 })
