import { reactive } from 'vue'
import { toCents, type Cents } from '@/common/money'
import { toNumber } from '@/common/values'
import type { LoadOptions } from '@/platform/routes'
import { Coupons } from './coupons'
import type { DeliveryKind } from './delivery'
import { Discounts } from './discounts'
import { Fees } from './fees'
import type { OrderedGoods } from './orderedGoods'
import type { Preview } from './preview'
import { priceOrder, type OrderPrice } from './price'

interface Billed {
  kind: DeliveryKind
  /** The fee for sending it can be told. */
  hasFee: boolean
  goods: OrderedGoods
  preview: Preview
  /** What activity cards make of the price; nothing without them. */
  cardsPrice?: Cents
}

/** What is added to the price of the goods, and what is taken off. */
export class Bill {
  fees = new Fees()
  coupons = new Coupons()
  discounts = new Discounts()

  open(query: LoadOptions) {
    this.coupons.open(query)
    this.discounts.open(query)
  }

  price({ kind, hasFee, goods, preview, cardsPrice }: Billed): OrderPrice {
    const { fees, coupons, discounts } = this
    const { answer, leaderDiscount } = preview
    const parcelFee = toNumber(fees.expressPriceFinally) < 0 ? fees.express_price : fees.expressPriceFinally
    const feeOf = (fee: unknown) => (hasFee ? toCents(fee) : 0)
    return priceOrder({
      kind,
      goods: goods.orderGoodsPrice,
      cardsPrice,
      memberSaving: discounts.saving(goods, answer),
      membership: discounts.chosenCard && toCents(discounts.chosenCard.card_price),
      points: toCents(discounts.max_rebate_money(answer)),
      usesPoints: discounts.is_integral_rebate,
      leaderDiscount,
      offers: coupons.offers(answer),
      couponId: coupons.couponId,
      parcelFee: feeOf(parcelFee),
      courierFee: feeOf(fees.express_city_price),
      packingFee: feeOf(fees.packing_fee),
    })
  }
}

export const orderBill = () => reactive(new Bill()) as Bill
