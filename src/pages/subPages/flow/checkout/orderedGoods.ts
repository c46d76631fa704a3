import { reactive } from 'vue'
import { toCents, type Cents } from '@/common/money'
import type { Numeric } from '@/common/records'
import { isOver } from '@/common/stay'
import { isSame, toNumber } from '@/common/values'
import type { LoadOptions } from '@/platform/routes'
import { fetchVerificationRange, type OrderPreview, type VerificationRange } from '../api'
import { isBooking } from './delivery'
import { skusOf, type Purchase } from './limits'
import { hasAppointment, isPackageOrder } from './order'
import {
  areAsOpened,
  changePackage,
  createPackages,
  keepChoices,
  type PackageChange,
  type PackageItem,
  type PackagePrice,
} from './packages'
import type { Preview } from './preview'

/** How many pieces are bought, or which packages, and what they cost before anything is added or taken off. */
export class OrderedGoods {
  order_total_num = 1
  /** The chosen variant or package: price, stock, limits and calendar are its own. */
  skuId = ''
  mealData: PackageItem[] = []
  /** Of the back end. */
  order_total_price: Numeric = '0.00'
  /** What the packages cost beyond it. */
  mealPirce: Cents = 0
  verification: VerificationRange | null = null
  private query: LoadOptions = {}

  open(query: LoadOptions) {
    this.query = query
    this.skuId = query.goods_sku_id
  }

  /** The packages that are bought; a booking has one for all its pieces. */
  get packages(): PackageItem[] {
    if (!isBooking(this.query)) return this.mealData.filter(({ goods_num: count }) => count > 0)
    const chosen = this.mealData.filter(({ spec_sku_id: id }) => isSame(id, this.skuId))
    return chosen.map((item) => ({ ...item, goods_num: this.order_total_num }))
  }

  get orderGoodsPrice(): Cents {
    return toCents(this.order_total_price) + this.mealPirce
  }

  limits({ goodsData: goods, answer }: Pick<Preview, 'goodsData' | 'answer'>): Purchase {
    const { skuId } = this
    const { order_type: orderType = '', isTieredPriceGoods } = this.query
    const isTiered = toNumber(isTieredPriceGoods) > 0
    const [dailyLimit, maxBuy] = [this.verification?.daily_limit, answer.max_buy_num]
    return { count: this.order_total_num, orderType, skuId, goods, isTiered, dailyLimit, maxBuy }
  }

  async getVerificationTimeRange() {
    if (!hasAppointment(this.query)) return
    this.verification = await fetchVerificationRange(this.query.goods_id).catch(() => this.verification)
  }

  /** The packages of a new answer are those that the page was opened for. */
  take({ order_total_price: price }: OrderPreview, { goodsData }: Preview) {
    const { goods_id, goods_sku_id, order_type } = this.query
    this.order_total_price = price ?? this.order_total_price
    this.mealPirce = 0
    if (!isPackageOrder(this.query)) return
    const skus = skusOf(goodsData).map((sku) =>
      order_type === '2' ? { ...sku, goods_price: sku.groups_price || sku.goods_price } : sku,
    )
    this.mealData = createPackages(skus, goods_id, goods_sku_id)
  }

  /** True when the appointment of a package has ended. */
  dropPast() {
    const past = this.mealData.filter(({ time }) => isOver(time))
    for (const item of past) item.time = ''
    return past.length > 0
  }

  get areAsOpened() {
    return areAsOpened(this.mealData, this.query.goods_sku_id)
  }

  /** Coming back to the page asks for the price again, not for the packages. True when the price follows them. */
  keepPackages(chosen: PackageItem[]) {
    const kept = keepChoices(this.packagePrice, chosen, this.combinesPackages)
    this.mealData = kept.items
    if (this.areAsOpened) return false
    this.takePackages(kept)
    return true
  }

  /** True when the price follows the change. */
  totalMealNumChange(change: PackageChange, place: number) {
    const before = this.packagePrice
    const after = changePackage(before, place, change, this.combinesPackages)
    if (after.items === before.items) return false
    this.takePackages(after)
    return true
  }

  private get combinesPackages() {
    return this.query.meal_together_buy === '1'
  }

  private get packagePrice(): PackagePrice {
    return { items: this.mealData, goods: this.order_total_price, beyond: this.mealPirce }
  }

  private takePackages({ items, goods, beyond }: PackagePrice) {
    this.mealData = items
    this.order_total_price = goods
    this.mealPirce = beyond
  }
}

export const orderedGoods = () => reactive(new OrderedGoods()) as OrderedGoods
