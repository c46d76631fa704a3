import { tellIfLost } from '@/common/lostConnection'
import { Newest } from '@/common/newest'
import type { Numeric } from '@/common/records'
import { isMissing } from '@/common/values'
import { addToCart, countPieces, fetchWholeCart } from '@/components/cart/api'
import { hideLoadingIndicator, showLoadingIndicator, showToast } from '@/platform/dialogs'

/** Two taps within this time put one piece into the cart. */
const DOUBLE_TAP = 500

/** The user's cart, as far as the page knows it. */
export class Cart {
  /** Empty until the back end has told it. */
  cart_total_num: Numeric = ''
  isAddingToCart = false
  private addedAt = 0
  private counts = new Newest()

  /** Other pages change the cart, too. */
  async recount() {
    const isNewest = this.counts.next()
    const rows = await fetchWholeCart().catch(() => null)
    if (rows && isNewest()) this.cart_total_num = countPieces(rows)
  }

  async addCart(goodsId: Numeric, skuId: string) {
    if (this.isAddingToCart || Date.now() - this.addedAt < DOUBLE_TAP) return
    this.isAddingToCart = true
    this.addedAt = Date.now()
    showLoadingIndicator('加载中...')
    try {
      const { data } = await addToCart({ goods_id: goodsId, goods_sku_id: skuId })
      this.counts.drop()
      const total = data?.cart_total_num
      if (isMissing(total)) this.recount()
      else this.cart_total_num = total
      showToast('已加入购物车')
    } catch (failure) {
      tellIfLost(failure)
    } finally {
      this.isAddingToCart = false
      hideLoadingIndicator()
    }
  }
}
