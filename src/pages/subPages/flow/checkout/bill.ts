import { toCents, type Cents } from '@/common/money'
import { isMissing, isOn, isSame, toNumber } from '@/common/values'
import { savingsAt } from '@/components/purchase/sales'
import { bookedDays } from './days'
import { feeHint } from './delivery'
import { chosenActivityCards, chosenMemberCard, memberSaving, pointsMoney } from './discounts'
import { goodsPrice } from './packages'
import { activityCardsPrice, priceOrder, type OrderCosts, type OrderPrice } from './price'
import type { Checkout } from './records'

/** What whoever leads a group pays less. */
const leaderDiscount = ({ purchase, answers }: Checkout): Cents => {
  const { groups } = answers.preview
  const isLeader = isSame(groups?.is_commander_discount, 1) && isOn(groups?.is_commander)
  return purchase.orderType === 'group' && isLeader ? toCents(groups?.commander_discount) : 0
}

const feesOf = (checkout: Checkout): Pick<OrderCosts, 'parcelFee' | 'courierFee' | 'packingFee'> => {
  if (feeHint(checkout)) return { parcelFee: 0, courierFee: 0, packingFee: 0 }
  const { preview, packageFees } = checkout.answers
  const own = packageFees?.express_price
  const hasOwn = !isMissing(own) && toNumber(own) >= 0
  const brought = packageFees ?? preview
  return {
    parcelFee: toCents(hasOwn ? own : preview.express_price),
    courierFee: toCents(brought.express_city_price),
    packingFee: toCents(brought.packing_fee),
  }
}

/** The rows that stand on the page, and what they come to. What a new row costs is gathered here. */
export const billOf = (checkout: Checkout): OrderPrice => {
  const { choice, answers } = checkout
  const { coupon_list: coupons = [], coupon_list_no: envelopes = [] } = answers.preview
  const cards = chosenActivityCards(checkout)
  const memberCard = chosenMemberCard(checkout)
  return priceOrder({
    kind: choice.delivery,
    goods: goodsPrice(checkout),
    cardsPrice: cards.length
      ? activityCardsPrice(cards, choice.count, bookedDays(checkout).dayLength)
      : undefined,
    memberSaving: memberSaving(checkout),
    membership: memberCard && toCents(memberCard.card_price),
    points: toCents(pointsMoney(checkout)),
    pointsWish: choice.points,
    leaderDiscount: leaderDiscount(checkout),
    offers: savingsAt(checkout.purchase).coupons ? { coupons, envelopes } : { coupons: [], envelopes: [] },
    couponId: choice.couponId,
    ...feesOf(checkout),
  })
}
