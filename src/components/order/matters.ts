import type { Matter, Shown } from '@/common/matters'
import { toCents } from '@/common/money'
import type { Numeric } from '@/common/records'
import { SingleRecord } from '@/common/singleRecord'
import { checkPayment } from '@/components/payment/api'
import { fetchOrder, type Order } from './api'
import { isSettled, orderName, shownButtons } from './states'

export type ReadOrder = Shown & { readonly value: Order | null }

/** An order of a list; `refresh` shows the list as it is now. */
export const listedOrder = (order: Order, { askedAt }: Shown, refresh: () => unknown): ReadOrder => {
  const shown = (one: Order | null) => one && [...shownButtons(one), toCents(one.pay_price)].join()
  const follow = (now: Order, before: Order | null) => shown(now) !== shown(before) && refresh()
  return new SingleRecord(() => fetchOrder(order.order_id), order, askedAt, follow)
}

/** What is open of an order, whoever changes it. */
export const orderMatter = (id: Numeric, record: ReadOrder | undefined, guess: string): Matter => ({
  name: orderName(id),
  guess,
  record,
  isOver: () => (record?.value ? isSettled(record.value) : undefined),
  check: () => checkPayment(id),
})

export const orderPurchase = (id: Numeric, record?: ReadOrder) => orderMatter(id, record, '订单可能已经付款')

/** One that has just been made: no page has read it yet. */
export const newOrder = (id: Numeric) => orderPurchase(id, new SingleRecord(() => fetchOrder(id)))
