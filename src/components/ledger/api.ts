import { app } from '@/common/app'
import type { LedgerRecord } from '@/common/ledger'
import type { Numeric, PageOf } from '@/common/records'
import { expectRecord, pageWithLists } from '@/common/values'

interface LedgerQuery {
  /** 1 the points, anything else the balance. */
  classs: Numeric
  /** 0 everything, 1 what came, 2 what went. */
  types: number
  page: number
  /** Unix seconds. */
  start_time?: number
  end_time?: number
}

export const fetchLedger = async (query: LedgerQuery) => {
  const { data } = await app._getP<PageOf<LedgerRecord> | null>('balance.Balance/balanceAndIntIntegral', {
    ...query,
  })
  return pageWithLists(expectRecord(data))
}
