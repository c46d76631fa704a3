import { splitSeconds, twoDigits } from '@/common/countdown'
import { shopDateFormat } from '@/common/dates'
import { couponTerms, lastingText, type CouponRecord } from '@/components/coupon/terms'
import { removePoint } from '@/common/util'
import { isSame, toNumber, wholeText } from '@/common/values'
import { packetValidity } from '@/components/page/packetValidity'
import type { CouponOffer, GoodsAnswer, RedEnvelope, Service } from '@/components/goods/api'
import { savingsWith } from '@/components/purchase/sales'

/** The answer's values as the page shows them. */

/** A coupon or red envelope that can be taken here. */
export interface OfferCard extends Omit<CouponRecord, 'discount'> {
  coupon_id: string | number
  /** 50: a red envelope. */
  coupon_type: string | number
  name: string
  /** The figure in large type. */
  discount: string | number
  time: string
  where?: string | number
}

const day = (stamp: unknown) => shopDateFormat(stamp, { format: 'YYYY.MM.DD', fallback: '' })

const term = (stamps: unknown[]) => wholeText`有效期:${stamps.map(day).filter(Boolean).join('-')}`

const toCouponCard = (coupon: CouponOffer): OfferCard => {
  const terms = couponTerms(coupon)
  return {
    ...coupon,
    discount: terms.kind === 'random' ? '?' : removePoint(terms.off ?? 0),
    rule_min_money: removePoint(coupon.rule_min_money ?? 0),
    time: terms.lasts === 'dates' ? term([terms.first, terms.last]) : lastingText(terms),
  }
}

const toEnvelopeCard = (envelope: RedEnvelope): OfferCard => {
  return {
    coupon_id: envelope.id,
    coupon_type: 50,
    discount: envelope.money,
    name: envelope.name,
    rule_min_money: removePoint(envelope.rule_order_money ?? 0),
    rule: isSame(envelope.rule, 10) ? 1 : 0,
    time: packetValidity(envelope),
  }
}

/** Red envelopes stand first, the last of them at the front. */
export const offerCards = ({ coupon_list: coupons, red_envelopes_list: envelopes }: GoodsAnswer) => [
  ...(envelopes ?? []).map(toEnvelopeCard).reverse(),
  ...(coupons ?? []).map(toCouponCard),
]

/** The promises of the shop, what points can pay before them. */
export const serviceLines = ({ detail, serve, balance }: GoodsAnswer): Service[] => {
  const { max_integral: points, str: word, max_rebate_money: money } = balance ?? {}
  const title = wholeText`${toNumber(points)}${word}抵扣${money}元`
  return title && savingsWith(detail).points ? [{ title, content: '' }, ...(serve ?? [])] : (serve ?? [])
}

/** The operator's own mark before each promise. */
export const serviceIcon = ({ fw_icon_off: isShown, fw_icon: icon }: GoodsAnswer) =>
  isSame(isShown, 1) ? (icon ?? '') : ''

/** "12.00" reads 12, "12.50" stays. */
export const shortReward = (money: unknown) => String(money ?? '').replace(/\.00$/, '')

/** Hours in total, minutes and seconds. */
export const hoursLeft = (seconds: number) => {
  const { allHours, minutes, seconds: rest } = splitSeconds(seconds)
  return [allHours, minutes, rest].map(twoDigits).join(':')
}
