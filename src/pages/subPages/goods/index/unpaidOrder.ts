import { reactive } from 'vue'
import { awaitsNotice } from '@/common/matters'
import { Newest } from '@/common/newest'
import type { Numeric } from '@/common/records'
import { SingleRecord } from '@/common/singleRecord'
import { submission } from '@/common/submission'
import { toNumber } from '@/common/values'
import { fetchOrder } from '@/components/order/api'
import { newOrder } from '@/components/order/matters'
import { CANCEL, stepMatter, takeStep } from '@/components/order/steps'
import { showToast } from '@/platform/dialogs'
import { fetchUnpaidOrder, type UnpaidOrder as Answer } from '../api'

/** An order of this goods that waits for its payment. */
export class UnpaidOrder {
  orderNotPaidRes: Answer = {}
  orderToBePaidPopupVisible = false
  cancelling = submission()
  private goodsId: Numeric = ''
  private newest = new Newest()

  /** `onCancelled`: what the order had taken can be bought again. */
  constructor(private readonly onCancelled: () => void) {}

  /** What it has taken is kept for this person, though the goods may be sold out by it. */
  get isWaiting() {
    return toNumber(this.orderNotPaidRes.tip?.tip) > 0
  }

  /** Whether an order of these goods still waits to be paid. */
  async fetchFestivalRes(goodsId = this.goodsId) {
    this.goodsId = goodsId
    const isNewest = this.newest.next()
    const order = await fetchUnpaidOrder(goodsId).catch(() => null)
    if (!order || !isNewest()) return
    this.orderNotPaidRes = order
    // The payment provider may have the money, and the back end not know of it yet.
    const isPaid = awaitsNotice(newOrder(order.tip?.order_id ?? '')) !== undefined
    this.orderToBePaidPopupVisible = this.isWaiting && !isPaid
  }

  close() {
    // An answer that is still on its way would bring the order back.
    this.stop()
    this.orderToBePaidPopupVisible = false
  }

  async handleBtnOrderToBePaidCancelClick() {
    const id = this.orderNotPaidRes.tip?.order_id ?? ''
    const matter = stepMatter(CANCEL, id, new SingleRecord(() => fetchOrder(id)))
    const isCancelled = await takeStep(this.cancelling, CANCEL, id, { wait: '正在取消', matter })
    // It may have been paid, or called off elsewhere.
    if (!isCancelled) return this.fetchFestivalRes()
    this.close()
    showToast('取消成功')
    this.onCancelled()
  }

  /** What is still on its way no longer counts. */
  stop() {
    this.newest.drop()
  }
}

export const unpaidOrder = (onCancelled: () => void) => reactive(new UnpaidOrder(onCancelled)) as UnpaidOrder
