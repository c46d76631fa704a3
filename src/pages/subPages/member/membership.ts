import { isMissing, isSame, toNumber, wholeText } from '@/common/values'
import type { CardTime } from '@/components/purchase/cardTime'
import type { PageLink } from '@/config/pageTable'
import { pageLink } from '@/platform/routes'
import type { CardKind, MemberSet } from './api'

export const cardTerm = ({ card_type: kind, card_time_date: time }: CardTime) => {
  if (typeof time !== 'object') return wholeText`${time}天`
  return isSame(kind, 2) ? wholeText`${time.start_time}至${time.end_time}` : ''
}

/** Where the card is sold: by itself, or with goods. Empty where the operator says neither. */
export const saleOf = ({ buy_card_type: way }: MemberSet, isMember: boolean): PageLink | '' => {
  if (isSame(way, 1))
    return pageLink('pages/subPages/member/memberpay/memberpay', { card_type: isMember ? 1 : 2 })
  return isSame(way, 2) ? 'pages/subPages/member/member_goods/member_goods' : ''
}

/** Coupons that come with a card; empty when none do. */
export const giftText = (name: unknown, count: unknown) =>
  isMissing(name) ? '' : `${String(name)}${wholeText`${count}张`}`

/** What a card costs, and what it brings. */
export const cardFacts = (card: CardKind) => [
  card.card_price,
  cardTerm(card),
  giftText(card.coupon?.name, card.coupon_number),
]

/** How much of a coupon is gone, in whole percent; -1 when nobody knows. 0.29 × 100 is a little less than 29. */
export const takenShare = (much: unknown) =>
  isMissing(much) || toNumber(much) < 0 ? -1 : Math.min(100, Math.floor(toNumber(much) * 100 + 1e-9))
