import { reactive } from 'vue'
import { app } from '@/common/app'
import { couponItemConverter, type CouponCard } from '@/components/coupon/card'
import { submission } from '@/common/submission'
import { isSame } from '@/common/values'
import { takeCoupon, type TakenCoupon } from '@/components/coupon/api'
import { couponExchange } from '@/components/coupon/matters'
import type { GoodsAnswer } from '@/components/goods/api'
import { offerCards, type OfferCard } from './goodsTexts'
import type { MemberGate } from './memberGate'
import { savingsWith } from '@/components/purchase/sales'

/** Coupons and red envelopes that can be taken with the goods. */
export class Offers {
  coupon_list: OfferCard[] = []
  couponReceivedObj: Partial<CouponCard> = {}
  couponReceivedPopupVisible = false
  taking = submission()
  /** Taken since the goods was asked for last: its answer may still list them. */
  private taken: OfferCard[] = []
  private askedAt = 0

  constructor(private members: MemberGate) {}

  /** The goods is asked for again. */
  expectAnswer() {
    this.taken = []
    this.askedAt = Date.now()
  }

  readAnswer(answer: GoodsAnswer) {
    const cards = savingsWith(answer.detail).coupons ? offerCards(answer) : []
    this.coupon_list = cards.filter((offer) => this.isOffered(offer))
  }

  async receiveCoupon(offer: OfferCard) {
    const isForMembers = isSame(offer.where, 1)
    if (isForMembers && this.members.stopsCoupon()) return
    if (isSame(offer.coupon_type, 50)) {
      app.navigationTo({ url: 'pages/subPages/bonus/index', query: { active_id: offer.coupon_id } })
      return
    }
    const { coupon_id: id } = offer
    const request = async () => {
      const { data } = await takeCoupon(id, isForMembers ? { is_member: 1 } : {})
      this.remove(offer)
      return data
    }
    await this.taking.send(request, {
      ...couponExchange(offer, this.askedAt, () => this.remove(offer)),
      then: (taken) => this.showReceived(offer, taken),
    })
  }

  closeReceived() {
    this.couponReceivedPopupVisible = false
  }

  private showReceived(offer: OfferCard, taken: TakenCoupon | null) {
    const card = couponItemConverter(offer)
    if (isSame(card.couponType, 40)) card.couponPrice = taken?.coupon_price || '0'
    this.couponReceivedObj = card
    this.couponReceivedPopupVisible = true
  }

  private remove(offer: OfferCard) {
    this.taken.push(offer)
    this.coupon_list = this.coupon_list.filter((one) => this.isOffered(one))
  }

  /** Red envelopes have ids of their own. */
  private isOffered({ coupon_id: id, coupon_type: type }: OfferCard) {
    return !this.taken.some((one) => isSame(one.coupon_id, id) && isSame(one.coupon_type, type))
  }
}

export const offers = (members: MemberGate) => reactive(new Offers(members)) as Offers
