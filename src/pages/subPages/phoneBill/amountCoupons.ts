import { reactive } from 'vue'
import { Newest } from '@/common/newest'
import type { Numeric } from '@/common/records'
import { isMissing, isSame } from '@/common/values'
import { fetchCoupons, type TopUp, type TopUpCoupon } from './api'

/** Other amounts take other coupons, and so may slow credit. */
export const couponsFor = ({ amount, recharge_app: channel, recharge_type: type }: TopUp) =>
  [amount, channel, type].join('-')

/** The coupons that an amount takes, and the one that is used. */
export class AmountCoupons {
  list: TopUpCoupon[] = []
  /** By the person. While the other speed doesn't take it, none is chosen. */
  picked: TopUpCoupon | null = null
  private amount: Numeric = ''
  private asked = ''
  private reading?: Promise<void>
  private newest = new Newest()

  get chosen() {
    return this.list.find(({ coupon_id: id }) => id === this.picked?.coupon_id) ?? null
  }

  /** Ends once it is known whether the picked one goes with the amount. */
  settle(topUp: TopUp) {
    return this.asked === couponsFor(topUp) ? this.reading : this.read(topUp)
  }

  read(topUp: TopUp) {
    this.asked = couponsFor(topUp)
    this.reading = this.ask(topUp)
    return this.reading
  }

  private async ask(topUp: TopUp) {
    if (isMissing(topUp.amount) || isMissing(topUp.recharge_app)) return
    const isNewest = this.newest.next()
    const list = await fetchCoupons(topUp).catch(() => null)
    if (!isNewest()) return
    if (!list) return void (this.asked = '')
    this.list = list
    if (!this.chosen && !isSame(topUp.amount, this.amount)) this.picked = null
    this.amount = topUp.amount
  }
}

export const amountCoupons = () => reactive(new AmountCoupons()) as AmountCoupons
