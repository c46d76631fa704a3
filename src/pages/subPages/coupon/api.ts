import { app } from '@/common/app'
import type { CouponRecord } from '@/common/dataConverter'
import { GOODS_LISTS, type GoodsRow } from '@/components/goods/goods'
import type { Numeric } from '@/common/records'
import { listOf, withLists } from '@/common/values'

/** A coupon on offer; its kinds mean other things than elsewhere. */
export interface PlainCoupon extends CouponRecord {
  coupon_id: Numeric
  min_price?: Numeric
  /** 10 so many days after receipt, 20 between two dates. */
  expire_type?: Numeric
  expire_day?: Numeric
  start_time?: { text?: string }
  end_time?: { text?: string }
  state?: { value?: unknown; text?: string }
  color?: string
}

export const fetchPlainCoupons = async () =>
  listOf((await app._getP<{ list?: PlainCoupon[] } | null>('coupon/lists')).data?.list)

export const fetchGoodsOfCoupon = async (coupon_id?: string) => {
  const { data } = await app._getP<GoodsRow[] | null>('Goods/couponGoodsList', { coupon_id })
  return listOf(withLists(data, ...GOODS_LISTS))
}
