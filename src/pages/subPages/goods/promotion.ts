import { app } from '@/common/app'
import type { Numeric } from '@/common/records'
import { expectRecord, listOf } from '@/common/values'

export interface Promotion {
  extension_text?: string | null
  /** Addresses. */
  extension_img: string[]
}

export const fetchPromotion = async (goods_id: Numeric): Promise<Promotion> => {
  const { data } = await app._getP<Partial<Promotion>>('goods/commodityPromotion', { goods_id })
  const { extension_img: pictures, ...rest } = expectRecord(data)
  return { ...rest, extension_img: listOf(pictures).filter(Boolean) }
}
