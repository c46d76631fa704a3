import { reactive } from 'vue'
import { app } from '@/common/app'
import { sharedNow } from '@/common/clock'
import { tellIfLost } from '@/common/lostConnection'
import { fetchGoods, type GoodsAnswer, type GoodsQuery } from '@/components/goods/api'
import type { GoodsDetail, GroupActivity } from '@/components/goods/goods'
import { variantChoice, type VariantChoice } from '@/components/goods/variantChoice'
import { coverPage, topPage } from '@/platform/pages'
import { checkoutRefusal, isPackage, limitsOf, packageWithStock } from './checkoutRefusal'
import { CHECKOUT, checkoutRoute, goodsPurchase, type GoodsPurchase } from './checkoutRoute'

const ONE_OPENING = 1000

/** What the goods record can't know. Without `skuId` the buyer picks a variant where there are several. */
export type PurchaseTerms = Partial<GoodsPurchase>

/**
 * The one way to the checkout for one goods item, whatever page it is bought on. The records of groups, bargains and
 * bags say too little of it: `open` reads the goods itself.
 *
 *     data: () => ({ checkout: goodsCheckout() }),
 *     this.checkout.open({ goods_id }, { membership: 'buy_member' })
 *
 *     <SkuSheet :choice="checkout.choice" />
 */
export class GoodsCheckout {
  choice: VariantChoice
  private answer: GoodsAnswer | null = null
  private terms: PurchaseTerms = {}
  private isReading = false

  /**
   * `replaces`: nobody comes back to the page that it is opened from. `plainSku` is named where the only variant
   * has no id.
   */
  constructor(private how: { replaces?: boolean; plainSku?: string } = {}) {
    // The sheet follows the object that the page holds.
    const shown = reactive<GoodsCheckout>(this) as GoodsCheckout
    this.choice = variantChoice(
      () => ({
        goods: shown.answer?.detail ?? null,
        specs: shown.answer?.specData ?? [],
        group: null,
        isActivity: false,
      }),
      ({ skuId }) => shown.take(skuId),
    )
  }

  async open(query: GoodsQuery, terms: PurchaseTerms = {}) {
    if (this.isReading) return
    this.isReading = true
    const page = topPage()
    const uncover = coverPage()
    try {
      const answer = await fetchGoods(query)
      if (page?.isTop() !== false) this.start(answer, terms)
    } catch (failure) {
      tellIfLost(failure)
    } finally {
      this.isReading = false
      uncover()
    }
  }

  /** For a page that has read the goods itself. */
  start(answer: GoodsAnswer, terms: PurchaseTerms = {}) {
    Object.assign(this, { answer, terms })
    if (terms.skuId !== undefined) return this.enter(answer.detail, terms, answer.groupData)
    this.choice.renew()
    this.choice.start('buy')
  }

  private take(skuId: string) {
    const { answer, terms, how } = this
    if (answer) this.enter(answer.detail, { ...terms, skuId: skuId || how.plainSku }, answer.groupData)
  }

  /** The same where the variant has been picked, too. */
  enter(goods: GoodsDetail, terms: PurchaseTerms, group?: Partial<GroupActivity> | null) {
    const limits = limitsOf(goods, terms.orderType, group)
    const refusal = checkoutRefusal(goods, limits, sharedNow())
    if (refusal) return app.showError(refusal)
    // A second tap must not open a second checkout. Whoever is back already may open it again.
    const top = topPage()
    if (top?.route === CHECKOUT && Date.now() - top.openedAt < ONE_OPENING) return
    const purchase = goodsPurchase(goods, { count: 1, ...terms })
    if (purchase.packages && isPackage(goods)) {
      purchase.skuId = packageWithStock(goods.sku, String(purchase.skuId ?? ''), terms.orderType)
    }
    const url = checkoutRoute(purchase)
    if (this.how.replaces) topPage()?.replace(url)
    else app.navigationTo({ url })
  }
}

export const goodsCheckout = (...how: ConstructorParameters<typeof GoodsCheckout>) =>
  reactive(new GoodsCheckout(...how)) as GoodsCheckout
