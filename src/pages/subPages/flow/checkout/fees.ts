import { Newest } from '@/common/newest'
import { fromCents, toCents } from '@/common/money'
import type { Numeric } from '@/common/records'
import { isMissing, toNumber } from '@/common/values'
import { fetchPackageFees, type OrderPreview } from '../api'
import type { DeliveryKind } from './delivery'

/** What it costs to send the order. */
export class Fees {
  express_price: Numeric = '0.00'
  /** For the packages that were chosen since the last preview; -1 for none. */
  expressPriceFinally: Numeric = -1
  packing_fee: Numeric = 0
  express_city_price: Numeric = 0
  isLoading = false
  /** Ends once the fee is there that was asked for last. */
  reading?: Promise<void>
  private questions = new Newest()

  take(preview: OrderPreview) {
    this.questions.drop()
    this.isLoading = false
    this.express_price = fromCents(toCents(preview.express_price))
    this.expressPriceFinally = -1
    this.packing_fee = preview.packing_fee ?? 0
    this.express_city_price = preview.express_city_price ?? 0
  }

  askForPackages(order: Record<string, unknown>, kind: DeliveryKind) {
    this.reading = this.readPackageFees(order, kind)
  }

  private async readPackageFees(order: Record<string, unknown>, kind: DeliveryKind) {
    const isNewest = this.questions.next()
    this.isLoading = true
    const fees = await fetchPackageFees(order).catch(() => null)
    if (!isNewest()) return
    this.isLoading = false
    if (!fees) return
    const { express_price: fee } = fees
    this.expressPriceFinally = isMissing(fee) || toNumber(fee) < 0 ? -1 : fee
    if (kind !== 'city') return
    this.packing_fee = fees.packing_fee ?? 0
    this.express_city_price = fees.express_city_price ?? 0
  }
}
