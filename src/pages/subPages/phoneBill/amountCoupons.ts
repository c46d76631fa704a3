import { reactive } from 'vue'
import { Newest } from '@/common/newest'
import { isMissing } from '@/common/values'
import { fetchCoupons, type TopUp, type TopUpCoupon } from './api'

/** Other amounts take other coupons, and so may slow credit. */
export const couponsFor = ({ amount, recharge_app: channel, recharge_type: type }: TopUp) =>
  [amount, channel, type].join('-')

/** The coupons that an amount takes, and the one that is used. */
export class AmountCoupons {
  list: TopUpCoupon[] = []
  chosen: TopUpCoupon | null = null
  private asked = ''
  private reading?: Promise<void>
  private newest = new Newest()

  /** Ends once it is known whether the chosen one goes with the amount. */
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
    if (!list.some(({ coupon_id: id }) => id === this.chosen?.coupon_id)) this.chosen = null
  }
}

export const amountCoupons = () => reactive(new AmountCoupons()) as AmountCoupons
