import { UNASKED } from '@/common/requests'
import { SingleRecord } from '@/common/singleRecord'
import { activityId } from '@/common/values'
import { fetchGoods, type GoodsAnswer } from '@/components/goods/api'
import { withoutFreeBill } from '@/components/purchase/checkoutRoute'
import type { Checkout } from './records'

/**
 * Whether a free bill still runs: its price is the same when nobody gives the money back any more. The goods themselves
 * tell. Nothing is asked for all other purchases.
 */
export class Campaign {
  private goods?: SingleRecord<GoodsAnswer>

  constructor(private checkout: Checkout) {}

  get askedAt() {
    return this.goods?.askedAt ?? Infinity
  }

  get refusal() {
    return this.goods?.refusal ?? ''
  }

  /** `onOver` hears of it each time that the goods turn out to be in none, until he calls `leave`. */
  open(onOver: () => void) {
    const { purchase } = this.checkout
    if (purchase.isCart || !purchase.freeBillId) return
    const ask = () => fetchGoods({ goods_id: purchase.goodsId }, UNASKED)
    this.goods = new SingleRecord(ask, null, 0, ({ detail }) => {
      const id = activityId(detail.free_id)
      // Another one may have begun.
      if (id) purchase.freeBillId = id
      else if (this.goods) onOver()
    })
  }

  refresh() {
    return this.goods?.refresh()
  }

  /** From here on the goods are bought like all others. */
  leave() {
    const { checkout } = this
    this.goods = undefined
    if (!checkout.purchase.isCart) checkout.purchase = withoutFreeBill(checkout.purchase)
  }
}
