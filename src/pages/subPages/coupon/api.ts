import { app } from '@/common/app'
import type { CouponRecord } from '@/components/coupon/terms'
import { GOODS_LISTS, type GoodsRow } from '@/components/goods/goods'
import type { Numeric } from '@/common/records'
import { listOf, withLists } from '@/common/values'

/** A coupon on offer; its kinds mean other things than elsewhere. */
export interface PlainCoupon extends CouponRecord {
  coupon_id: Numeric
  /** 10 so many days after receipt, 20 between two dates. */
  expire_type?: Numeric
  expire_day?: Numeric
  state?: { value?: unknown; text?: string }
  color?: string
}

type Answered = PlainCoupon & { min_price?: Numeric } & Record<
    'start_time' | 'end_time',
    { text?: string } | undefined
  >

export const fetchPlainCoupons = async (): Promise<PlainCoupon[]> => {
  const { data } = await app._getP<{ list?: Answered[] } | null>('coupon/lists')
  return listOf(data?.list).map(({ start_time: from, end_time: to, min_price, ...coupon }) => ({
    ...coupon,
    rule: 0,
    rule_min_money: min_price,
    start_time: from?.text,
    end_time: to?.text,
  }))
}

export const fetchGoodsOfCoupon = async (coupon_id?: string) => {
  const { data } = await app._getP<GoodsRow[] | null>('Goods/couponGoodsList', { coupon_id })
  return listOf(withLists(data, ...GOODS_LISTS))
}
