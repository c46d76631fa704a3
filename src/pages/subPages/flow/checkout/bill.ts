import { reactive } from 'vue'
import type { Cents } from '@/common/money'
import type { LoadOptions } from '@/platform/routes'
import type { OrderPreview } from '../api'
import { Coupons } from './coupons'
import type { DeliveryKind } from './delivery'
import { Discounts } from './discounts'
import { Fees } from './fees'
import { isPackageOrder } from './order'
import type { OrderedGoods } from './orderedGoods'
import type { Preview } from './preview'
import { priceOrder, type OrderPrice } from './price'

interface Billed {
  query: LoadOptions
  kind: DeliveryKind
  goods: OrderedGoods
  leaderDiscount: Cents
  /** What activity cards make of the price; nothing without them. */
  cardsPrice?: Cents
}

/** What is added to the price of the goods, and what is taken off. */
export class Bill {
  fees = new Fees()
  coupons = new Coupons()
  discounts = new Discounts()

  take(data: OrderPreview, goods: OrderedGoods, { answer }: Preview) {
    this.fees.take(data)
    this.coupons.take(data)
    this.discounts.take(data, goods, answer)
  }

  price({ query, kind, goods, leaderDiscount, cardsPrice }: Billed): OrderPrice {
    const { fees, coupons, discounts } = this
    return priceOrder({
      kind,
      orderType: query.order_type ?? '',
      goods: goods.order_total_price,
      isPackage: isPackageOrder(query),
      packages: goods.mealPirce,
      expressFee: fees.express_price,
      packageFee: fees.expressPriceFinally,
      packingFee: fees.packing_fee,
      cityFee: fees.express_city_price,
      usesPoints: discounts.is_integral_rebate,
      pointsMoney: discounts.max_rebate_money,
      memberDiscount: discounts.member_coupon_price ?? 0,
      leaderDiscount,
      cardPrice: discounts.chosenCard && discounts.chosenCard.card_price,
      coupon: coupons.selectCoupon,
      cardsPrice,
    })
  }
}

export const orderBill = () => reactive(new Bill()) as Bill
