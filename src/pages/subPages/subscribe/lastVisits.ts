import type { Numeric } from '@/common/records'
import { storage } from '@/platform/storage'

/** Where somebody wanted to come, and his remark. */
interface Visit {
  storeId?: Numeric
  remark?: string
}

/**
 * "order 5001": the back end forgets what was called off, but whoever books another day means the same visit. "merchant 1":
 * of a party's next order, the store.
 */
type Occasion = `${'order' | 'merchant'} ${string}`

const visits = () => storage.get<Partial<Record<Occasion, Visit>>>('lastVisits') ?? {}

export const keepVisit = (occasion: Occasion, visit: Visit) =>
  storage.set('lastVisits', { ...visits(), [occasion]: visit })

export const lastVisit = (occasion: Occasion): Visit => visits()[occasion] ?? {}
