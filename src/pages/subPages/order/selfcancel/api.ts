import { app } from '@/common/app'
import type { Numeric } from '@/common/records'
import { isRecord, withLists } from '@/common/values'
import { redeemOwnCodes, type OrderCode } from '@/components/order/api'

export interface OwnCode {
  vercode_id: Numeric
  code?: string
  check_status?: OrderCode['check_status']
  is_refund?: OrderCode['is_refund']
  check_time?: string
}

/** An order with codes for the store that the buyer stands in. */
export interface CodeOrder {
  order_no: string
  goods_id: Numeric
  goods_image?: string
  goods_name?: string
  sku?: string
  total_num?: Numeric
  total_pay_price?: Numeric
  code?: OwnCode[]
}

export interface OwnCodes {
  store?: { name?: string; address?: string; mobile?: Numeric }
  order?: CodeOrder[]
}

export interface StoreKey {
  bus_id?: string
  store_id?: string
}

/** Whoever has no orders here may get an empty answer. */
export const fetchOwnCodes = async (store: StoreKey): Promise<OwnCodes> => {
  const { data } = await app._postP<OwnCodes | null>('user.order/getCheckBySelfAll', { ...store })
  const codes = withLists(data, 'order', 'order.code')
  return isRecord(codes) ? codes : { order: [] }
}

export const useCodes = (vercode_id: string[], store_id?: string) =>
  redeemOwnCodes({ vercode_id, store_id, check_from: 'qr_self' })
