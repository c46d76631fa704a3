import { reactive } from 'vue'
import type { Numeric } from '@/common/records'
import { isSame } from '@/common/values'
import type { ParkingOrder } from './api'
import { idOf, offersPayment } from './states'

const DELAY = 2000

/**
 * The back end may hear of a payment a moment after the driver, and still offer it. Until it has been asked once more the
 * order can't be paid again.
 */
export class PaymentNotice {
  private id: Numeric = ''
  /** From then on an answer counts that still asks for the money. */
  private due = 0

  note(id: Numeric) {
    Object.assign(this, { id, due: 0 })
  }

  awaits(order: ParkingOrder) {
    return Boolean(this.id) && isSame(this.id, idOf(order))
  }

  /** Takes a fresh order; gives the milliseconds after which it is to be asked for again, 0 for never. */
  take(order: ParkingOrder) {
    if (!this.awaits(order)) return 0
    this.due ||= Date.now() + DELAY
    const rest = this.due - Date.now()
    if (offersPayment(order) && rest > 0) return rest
    this.id = ''
    return 0
  }
}

export const paymentNotice = reactive(new PaymentNotice()) as PaymentNotice
