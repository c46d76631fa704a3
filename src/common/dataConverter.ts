import type { ImageRecord, Numeric } from './records'
import { cameAsNull, firstImage, isSame, isZero, listOf, toNumber, wholeText } from './values'

export interface CouponGoods {
  goods_id: Numeric
  image?: ImageRecord[]
  sku?: { goods_price?: Numeric }[]
}

export interface CouponRecord {
  coupon_id?: Numeric
  name?: string
  vice_name?: string
  /** 10 amount off, 20 discount, 30 freight, 40 random amount. */
  coupon_type?: Numeric
  reduce_price?: Numeric
  discount?: Numeric
  coupon_price?: Numeric
  min?: Numeric
  max?: Numeric
  /** 0: needs an order of at least `rule_min_money`. */
  rule?: Numeric
  rule_min_money?: Numeric
  get_limit_type?: Numeric
  is_receive?: unknown
  suit_goods_type?: Numeric | null
  /** What it costs in points. */
  integral?: Numeric
  /** 1: only for people with a bound phone number. */
  is_mandatory_phone?: Numeric
  goods?: CouponGoods[]
  [member: string]: unknown
}

export const COUPON_LISTS = ['goods', 'goods.image', 'goods.sku'] as const

/** What a coupon card shows. */
export interface CouponCard {
  id?: Numeric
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

const priceOf = ({ coupon_type: type, coupon_price: price, discount, reduce_price: off }: CouponRecord) => {
  if (type === 40) return toNumber(price) ? price : '?'
  return type === 20 ? wholeText`${discount}折` : off
}

/** The words on a coupon go by numbers, which the back end may write as text. */
export const withNumbers = (coupon: CouponRecord): CouponRecord => ({
  ...coupon,
  coupon_type: toNumber(coupon.coupon_type),
  rule: isZero(coupon.rule) ? 0 : 1,
})

/** The figure that a coupon shows, without its currency. */
export const figureOf = ({ coupon_type: type, min, max, discount, reduce_price: off }: CouponRecord) => {
  if (isSame(type, 20)) return wholeText`${discount}折`
  return isSame(type, 40) ? wholeText`${min}-${max}` : off
}

/** What a coupon takes off, and from which amount on; `to` joins the ends of a random amount. */
export const conditionOf = (coupon: CouponRecord, to = '-') => {
  const hasMinimum = coupon.rule === 0 && toNumber(coupon.rule_min_money) > 0
  const minimum = hasMinimum ? `满${coupon.rule_min_money}` : ''
  if (coupon.coupon_type === 20) return minimum + wholeText`打${coupon.discount}折`
  if (coupon.coupon_type === 40) return minimum + wholeText`随机减${coupon.min}${to}${coupon.max}元`
  return minimum + wholeText`减免${coupon.reduce_price}元`
}

/** Types and switches count only as numbers: a text "20" is not type 20. */
export const couponItemConverter = (coupon: CouponRecord = {}, bound = OFFERED): CouponCard => {
  const goods = listOf(coupon.goods)
  const styleType = styleOf(coupon, goods.length, bound)
  const isUsable = coupon.is_receive === false
  const only = toGoods(goods[0])
  return {
    id: coupon.coupon_id,
    couponType: coupon.coupon_type,
    couponTypeText: typeof coupon.coupon_type === 'number' ? TYPE_TEXTS[coupon.coupon_type] : undefined,
    ...(styleType !== undefined && { styleType }),
    btnStatus: isUsable ? 1 : 0,
    btnText: isUsable ? '去使用' : '领取',
    ...(styleType === 1 && { imgUrl: only.imgUrl }),
    title: coupon.name,
    subtitle: coupon.vice_name,
    ...(styleType === 1 && { goodsPrice: only.price }),
    couponPrice: priceOf(coupon),
    couponCondition: conditionOf(coupon),
    memberVisible: coupon.get_limit_type === 1,
    ...(styleType === 2 && { goods: goods.map(toGoods) }),
  }
}
