import type { UserCoupon } from '@/components/coupon/userCoupon'
import { isSame } from '@/common/values'
import type { OrderPreview } from '../api'
import { offeredCoupons, type OfferLimits, type Offers } from './price'

/** One coupon or red envelope takes something off the order. */
export class Coupons {
  /** All of the last answer; not every one can be used on the order as it stands. */
  offers: Offers = { coupons: [], envelopes: [] }
  selectCoupon: UserCoupon | null = null
  showBottomPopup = false

  take({ coupon_list: coupons = [], coupon_list_no: envelopes = [] }: OrderPreview) {
    this.offers = { coupons, envelopes }
  }

  offered(limits: OfferLimits) {
    return offeredCoupons(this.offers, limits)
  }

  /** A chosen coupon lasts as long as it is offered, and takes off what the newest answer says. */
  renew({ coupons, envelopes }: Offers) {
    const id = this.selectCoupon?.user_coupon_id
    const offer = [...coupons, ...envelopes].find(({ user_coupon_id: one }) => isSame(one, id))
    this.selectCoupon = offer ?? null
  }

  /** Nothing opens where nothing is offered. */
  togglePopupCoupon({ coupons, envelopes }: Offers) {
    this.showBottomPopup = !this.showBottomPopup && coupons.length + envelopes.length > 0
  }

  selectCouponTap(coupon: UserCoupon) {
    this.selectCoupon = coupon
    this.showBottomPopup = false
  }

  doNotCouponTap(closes = true) {
    this.selectCoupon = null
    if (closes) this.showBottomPopup = false
  }
}
