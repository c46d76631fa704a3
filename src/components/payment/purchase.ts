import { Attempt, type Matter } from '@/common/matters'
import type { Numeric } from '@/common/records'
import type { PayEnd } from './payments'

/** What is paid for. */
export interface Purchase extends Matter {
  /** Nobody pays a second time for it: an order, a ticket, a fee. Goods and cards can be bought again. */
  isPaidOnce?: boolean
  /** An order comes of it, which other pages offer to pay as well. */
  makesOrder?: boolean
}

export const orderName = (id: Numeric) => `order ${id}`

/** What is known of one payment, from the tap to a clear answer. */
export class OpenPayment {
  private readonly attempts: Attempt[]

  constructor(private readonly purchase: Purchase) {
    this.attempts = [new Attempt({ ...purchase, isCostly: true })]
  }

  /** The back end has taken it. What becomes of the money only the provider knows, who may never tell. */
  handOver(order: Numeric | undefined) {
    if (this.purchase.makesOrder && order) {
      const matter: Purchase = { name: orderName(order), guess: '订单可能已经付款', isPaidOnce: true }
      this.attempts.push(new Attempt({ ...matter, isCostly: true }, this.attempts[0].person))
    }
    for (const attempt of this.attempts) attempt.become('unclear')
  }

  /** The provider has the money; the back end may hear of it later. */
  confirm() {
    for (const attempt of this.attempts) {
      const { isPaidOnce } = attempt.matter as Purchase
      if (isPaidOnce) attempt.become('paid')
      else attempt.end()
    }
  }

  /** The provider has no money of it. */
  cancel() {
    for (const attempt of this.attempts) attempt.end()
  }

  /** Paid from the balance: the back end knows. */
  settle(isSeen: boolean) {
    this.attempts[0].succeed(isSeen)
  }

  refuse(end: PayEnd) {
    this.attempts[0].refuse('data' in end ? end.data : undefined)
  }

  /** Nobody knows whether it has arrived. */
  lose() {
    this.attempts[0].become('unclear')
  }
}
