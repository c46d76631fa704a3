import type { ImageRecord, Numeric, State, Switch } from '@/common/records'
import { isMissing, isOn, isSame, toNumber, wholeText } from '@/common/values'

export interface CouponGoods {
  goods_id: Numeric
  image?: ImageRecord[]
  sku?: { goods_price?: Numeric }[]
}

/** What its terms are read from. */
export interface CouponSource {
  /** 10 amount off, 20 discount, 30 freight, 40 random amount. */
  coupon_type?: State<10 | 20 | 30 | 40>
  reduce_price?: Numeric
  discount?: Numeric
  /** 1: a discount takes off no more than `max_price`. */
  max_price_type?: Switch
  max_price?: Numeric
  min?: Numeric
  max?: Numeric
  /** What a random coupon has come to. */
  coupon_price?: Numeric
  /** 0: needs an order of at least `rule_min_money`. */
  rule?: Numeric
  rule_min_money?: Numeric
  /** 10 fixed dates, 20 the day of receipt, 30 from the next day on, 40 from that day on. */
  expire_type?: State<10 | 20 | 30 | 40>
  expire_day?: Numeric
  /** Of a coupon on offer. */
  start_time?: Numeric
  end_time?: Numeric
  /** Of one that somebody holds. */
  stime?: Numeric
  etime?: Numeric
}

export interface CouponRecord extends CouponSource {
  coupon_id?: Numeric
  name?: string
  vice_name?: string
  get_limit_type?: Switch
  /** No switch: only `isHeld` and `isReceived` know what it says. */
  is_receive?: boolean | Numeric | null
  /** 1: can be taken, in composed pages. */
  status?: State<0 | 1>
  suit_goods_type?: Numeric | null
  /** What it costs in points. */
  integral?: Numeric
  /** 1: only for people with a bound phone number. */
  is_mandatory_phone?: Switch
  goods?: CouponGoods[]
}

/**
 * Whether the person has what is on offer: it can't be received again then. Only `false` says so: 0 and "" come with
 * coupons that can be taken. Nothing where the record doesn't say.
 */
export const isHeld = (coupon?: CouponRecord | null) =>
  isMissing(coupon?.is_receive) ? undefined : coupon?.is_receive === false

/** The same in composed pages and in the members' lists, which write it the other way round: 1 is received. */
export const isReceived = (coupon: CouponRecord) => isSame(coupon.is_receive, 1)

export const COUPON_LISTS = ['goods', 'goods.image', 'goods.sku'] as const

const KINDS = { 10: 'amount', 20: 'discount', 30: 'freight', 40: 'random' } as const
const LASTING = { 10: 'dates', 20: 'today', 30: 'fromTomorrow', 40: 'fromToday' } as const

export interface CouponTerms {
  /** The amount of a random coupon is drawn when it is taken. */
  kind: (typeof KINDS)[keyof typeof KINDS]
  /** Yuan, or of a discount the tenths that are left to pay; a random coupon on offer has `min` and `max` instead. */
  off?: Numeric
  min?: Numeric
  max?: Numeric
  /** From which order on it counts, in yuan; 0: any order. */
  least: Numeric
  /** From `first` to `last`, on the day on which it is taken, or for so many `days` from that day or the next one on. */
  lasts?: (typeof LASTING)[keyof typeof LASTING]
  /** As the back end writes them; of a coupon that is held for one day only the first. */
  first?: Numeric
  last?: Numeric
  days?: Numeric
}

/** What a coupon is worth, from which order on and when, out of any record of it. The words are the pages' own. */
export const couponTerms = (coupon: CouponSource): CouponTerms => {
  const { discount, reduce_price, min, max, rule, rule_min_money: least = 0 } = coupon
  const { expire_type, expire_day: days, start_time, end_time, stime, etime } = coupon
  const kind = KINDS[toNumber(coupon.coupon_type) as keyof typeof KINDS] ?? 'amount'
  const lasts = LASTING[toNumber(expire_type) as keyof typeof LASTING]
  const hasOwnDates = isOn(stime)
  // A switch that is off may be left out.
  const hasLeast = (isMissing(rule) || isSame(rule, 0)) && toNumber(least) > 0
  return {
    kind,
    off: kind === 'discount' ? discount : reduce_price,
    min,
    max,
    least: hasLeast ? least : 0,
    lasts,
    first: hasOwnDates ? stime : start_time,
    last: hasOwnDates ? (lasts === 'today' ? undefined : etime) : end_time,
    days,
  }
}

type SayMinimum = (yuan: Numeric) => string

/**
 * What an order has to meet before a coupon counts, by the member that says so. A page that names one names all of them,
 * and whoever pays with points is told when it has changed. Another condition is another row above the last:
 *
 *     only_workdays: ({ only_workdays: isOnly }) => (isOn(isOnly) ? '仅工作日' : ''),
 */
const CONDITIONS = {
  rule_min_money(coupon, sayMinimum) {
    const { least } = couponTerms(coupon)
    return least ? sayMinimum(least) : ''
  },
} satisfies { [Member in keyof CouponSource]?: (coupon: CouponSource, sayMinimum: SayMinimum) => string }

/** All conditions of a coupon, empty for none. Each page has words of its own for the least amount of an order. */
export const conditionsOf = (coupon: CouponSource, sayMinimum: SayMinimum) =>
  Object.values(CONDITIONS)
    .map((say) => say(coupon, sayMinimum))
    .filter(Boolean)
    .join('，')

/** The members that hold what a coupon of this type is worth, and on which conditions. */
export const termMembers = (coupon: CouponSource) => {
  const members = {
    amount: ['reduce_price'],
    freight: ['reduce_price'],
    discount: ['discount'],
    random: ['min', 'max'],
  } as const
  const conditions = Object.keys(CONDITIONS) as (keyof typeof CONDITIONS)[]
  return [...members[couponTerms(coupon).kind], ...conditions]
}

/** The bare amount, discount or range; `to` joins the ends of a range. */
export const amountOf = (coupon: CouponSource, to = '-') => {
  const { kind, off, min, max } = couponTerms(coupon)
  return kind === 'random' ? wholeText`${min}${to}${max}` : (off ?? '')
}

/** The figure that a coupon shows, without its currency. */
export const figureOf = (coupon: CouponSource) =>
  couponTerms(coupon).kind === 'discount' ? wholeText`${amountOf(coupon)}折` : amountOf(coupon)

/** The same of a coupon in somebody's hands: a random one has come to an amount by then. */
export const heldFigureOf = (coupon: CouponSource) => {
  const drawn = [coupon.coupon_price, coupon.reduce_price].find((price) => toNumber(price) > 0)
  return couponTerms(coupon).kind === 'random' ? (drawn ?? figureOf(coupon)) : figureOf(coupon)
}

/** What a coupon takes off, and on which conditions. */
export const conditionOf = (coupon: CouponSource, to?: string) => {
  const { kind } = couponTerms(coupon)
  const amount = amountOf(coupon, to)
  const conditions = conditionsOf(coupon, (least) => `满${least}`)
  if (kind === 'discount') return conditions + wholeText`打${amount}折`
  return conditions + (kind === 'random' ? wholeText`随机减${amount}元` : wholeText`减免${amount}元`)
}

/** How long a coupon counts that has no dates yet. */
export const lastingText = ({ lasts, days }: Pick<CouponTerms, 'lasts' | 'days'>) => {
  if (lasts === 'today') return '领取后当日可用'
  if (lasts === 'fromTomorrow') return wholeText`领取后次日起${days}天内可用`
  return lasts === 'fromToday' ? wholeText`领取后当日起${days}天内可用` : ''
}
