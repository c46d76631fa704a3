import { app } from '@/common/app'
import type { Numeric } from '@/common/records'

/** The group leader from whom somebody fetches what the neighbours buy together. */
export interface BoundLeader {
  name?: string
  avatarUrl?: string
  /** Of the pickup point. */
  community?: string
  phone?: string
  address?: { detail?: string }
  /** Kilometres from the buyer. */
  width?: Numeric
  lat?: Numeric
  lng?: Numeric
}

/** Who has no leader gets {}, [] or nothing. */
export const knownLeader = (record?: BoundLeader | unknown[] | null): BoundLeader | null =>
  record && !Array.isArray(record) && Object.keys(record).length ? record : null

/** An empty record for whoever has none. */
export const fetchBoundLeader = async (): Promise<BoundLeader> => {
  const { data } = await app._postP<BoundLeader | unknown[] | null>('cgp.Reg/getBindReg', { no_login: 1 })
  return knownLeader(data) ?? {}
}
