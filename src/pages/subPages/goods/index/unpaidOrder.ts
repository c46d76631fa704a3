import { reactive } from 'vue'
import { Newest } from '@/common/newest'
import type { Numeric } from '@/common/records'
import { toNumber } from '@/common/values'
import { hideLoadingIndicator, showLoadingIndicator, showToast } from '@/platform/dialogs'
import { cancelOrder, fetchUnpaidOrder, type UnpaidOrder as Answer } from '../api'

/** An order of this goods that waits for its payment. */
export class UnpaidOrder {
  orderNotPaidRes: Answer = {}
  orderToBePaidPopupVisible = false
  isCancelling = false
  private newest = new Newest()

  async fetchFestivalRes(goodsId: Numeric) {
    const isNewest = this.newest.next()
    const order = await fetchUnpaidOrder(goodsId).catch(() => null)
    if (!order || !isNewest()) return
    this.orderNotPaidRes = order
    this.orderToBePaidPopupVisible = toNumber(order.tip?.tip) > 0
  }

  close() {
    this.orderToBePaidPopupVisible = false
  }

  async handleBtnOrderToBePaidCancelClick() {
    if (this.isCancelling) return
    this.isCancelling = true
    showLoadingIndicator('正在取消', { mask: true })
    try {
      await cancelOrder(this.orderNotPaidRes.tip?.order_id ?? '')
      // An answer from before the cancelling would bring the order back.
      this.stop()
      this.close()
      showToast('取消成功')
    } catch {
      // The pop-up stays, so that the person can try again.
    } finally {
      this.isCancelling = false
      hideLoadingIndicator()
    }
  }

  /** What is still on its way no longer counts. */
  stop() {
    this.newest.drop()
  }
}

export const unpaidOrder = () => reactive(new UnpaidOrder()) as UnpaidOrder
