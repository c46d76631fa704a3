import type { Numeric } from '@/common/records'
import { cameAsNull, firstImage, isSame, listOf, toNumber } from '@/common/values'
import { conditionOf, couponTerms, figureOf, isHeld, type CouponGoods, type CouponRecord } from './terms'

/** What a coupon card shows. */
export interface CouponCard {
  /** Of the coupon on offer, also where somebody's own one is shown. */
  couponId?: Numeric
  couponType?: Numeric
  couponTypeText?: string
  /** 0 plain, 1 with its one goods, 2 with a row of goods. */
  styleType?: 0 | 1 | 2
  btnStatus: number
  btnText: string
  imgUrl?: string
  title?: string
  subtitle?: string
  goodsPrice?: Numeric
  couponPrice?: Numeric
  couponCondition: string
  memberVisible: boolean
  goods?: { id: Numeric; imgUrl: string; price: Numeric }[]
}

const TYPE_TEXTS: Record<number, string> = { 10: '满减券', 20: '折扣券', 30: '运费券', 40: '随机券' }

/** The word for a coupon's type. */
export const couponKind = (type?: Numeric) => TYPE_TEXTS[toNumber(type)]

const toGoods = (goods?: CouponGoods) => ({
  id: goods?.goods_id ?? '',
  imgUrl: firstImage(goods?.image),
  price: goods?.sku?.[0]?.goods_price ?? '',
})

/** Which `suit_goods_type` binds a coupon to its goods: lists of offers and the user's own coupons differ. */
const OFFERED = [1, 3, 4]
export const OWNED = [1, 2, 3]

const styleOf = (coupon: CouponRecord, count: number, bound: number[]) => {
  const suits = cameAsNull(coupon, 'suit_goods_type') ? 0 : coupon.suit_goods_type
  if (suits === undefined) return undefined
  if (Number(suits) === 0) return 0
  if (!bound.includes(Number(suits))) return undefined
  return count === 1 ? 1 : 2
}

/** Nobody knows yet what a random coupon will come to. */
const priceOf = (coupon: CouponRecord) => {
  if (couponTerms(coupon).kind !== 'random') return figureOf(coupon)
  return toNumber(coupon.coupon_price) ? coupon.coupon_price : '?'
}

export const couponItemConverter = (coupon: CouponRecord = {}, bound = OFFERED): CouponCard => {
  const goods = listOf(coupon.goods)
  const styleType = styleOf(coupon, goods.length, bound)
  const isUsable = isHeld(coupon)
  const only = toGoods(goods[0])
  return {
    couponId: coupon.coupon_id,
    couponType: coupon.coupon_type,
    couponTypeText: couponKind(coupon.coupon_type),
    ...(styleType !== undefined && { styleType }),
    btnStatus: isUsable ? 1 : 0,
    btnText: isUsable ? '去使用' : '领取',
    ...(styleType === 1 && { imgUrl: only.imgUrl }),
    title: coupon.name,
    subtitle: coupon.vice_name,
    ...(styleType === 1 && { goodsPrice: only.price }),
    couponPrice: priceOf(coupon),
    couponCondition: conditionOf(coupon),
    memberVisible: isSame(coupon.get_limit_type, 1),
    ...(styleType === 2 && { goods: goods.map(toGoods) }),
  }
}
