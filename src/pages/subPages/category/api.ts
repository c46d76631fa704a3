import type { ImageRecord, Numeric } from '@/common/records'

/** A merchant that "goods/lists" has found by a word. */
export interface FoundShop {
  id: Numeric
  name: string
  logo?: ImageRecord
  address?: string
  viewed?: Numeric
}
