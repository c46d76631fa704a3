import type { UserCoupon } from '@/components/coupon/userCoupon'
import type { Numeric } from '@/common/records'
import type { LoadOptions } from '@/platform/routes'
import type { OrderPreview } from '../api'
import { isPackageOrder } from './order'
import type { Offers } from './price'

/** One coupon or red envelope takes something off the order. */
export class Coupons {
  /** The choice; it counts as long as the back end offers it and it takes something off. */
  couponId: Numeric = ''
  showBottomPopup = false
  private query: LoadOptions = {}

  open(query: LoadOptions) {
    this.query = query
  }

  /** All of the last answer. Activities and packages take none. */
  offers({ coupon_list: coupons = [], coupon_list_no: envelopes = [] }: OrderPreview): Offers {
    const { group_id, activityId, order_type } = this.query
    const takesNone = group_id || activityId || order_type === '5' || isPackageOrder(this.query)
    return takesNone ? { coupons: [], envelopes: [] } : { coupons, envelopes }
  }

  /** Nothing opens where nothing is offered. */
  togglePopupCoupon({ coupons, envelopes }: Offers) {
    this.showBottomPopup = !this.showBottomPopup && coupons.length + envelopes.length > 0
  }

  selectCouponTap({ user_coupon_id: id }: UserCoupon) {
    this.couponId = id
    this.showBottomPopup = false
  }

  doNotCouponTap(closes = true) {
    this.couponId = ''
    if (closes) this.showBottomPopup = false
  }
}
