import type { Numeric } from '@/common/records'
import { storage } from '@/platform/storage'

/** Where somebody wanted to come, and his remark. */
interface Visit {
  storeId?: Numeric
  remark?: string
}

/** By order. The back end forgets what was called off, but whoever books another day means the same visit. */
const visits = () => storage.get<Record<string, Visit>>('calledOff') ?? {}

export const keepVisit = (order_id = '', visit: Visit) =>
  storage.set('calledOff', { ...visits(), [order_id]: visit })

export const calledOffVisit = (order_id = ''): Visit => visits()[order_id] ?? {}
