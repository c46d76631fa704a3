import type { Matter, Shown } from '@/common/matters'
import { toCents } from '@/common/money'
import type { PagedList } from '@/common/pagedList'
import type { Numeric } from '@/common/records'
import { SingleRecord } from '@/common/singleRecord'
import { collectPayment } from '@/components/payment/api'
import { fetchOrder, type Order } from './api'
import { isUndone } from './parts'
import { isSettled, orderName, shownButtons, whyNotPayable } from './states'

export type ReadOrder = Shown & { readonly value?: Order | null }

const shownOf = (order: Order) => [shownButtons(order), toCents(order.pay_price)]

/** What is left to pay. */
export const owedFor = (order: Order) => !isSettled(order) && toCents(order.pay_price)

/** For a tap on an order in a list. If what the order `shows` has changed, `refresh` reads the list again. */
export const listedOrder = (
  order: Order,
  list: Pick<PagedList<Order>, 'row'>,
  refresh: () => unknown,
  shows: (order: Order) => unknown = shownOf,
) => list.row(order, 'order_id', { own: { read: () => fetchOrder(order.order_id), shows, refresh } })

/** For all that buyers and merchants do with an order. */
export const orderMatter = (id: Numeric, record: ReadOrder | undefined, guess: string): Matter => ({
  name: orderName(id),
  guess,
  record,
  isOver: () => (record?.value ? isSettled(record.value) : undefined),
  check: () => collectPayment(id),
})

export const orderPurchase = (id: Numeric, record?: ReadOrder): Matter => {
  // Once it is closed, the back end may no longer say until when it could be paid.
  const deadline = record?.value?.payEndTime
  return {
    ...orderMatter(id, record, '订单可能已经付款'),
    isUndone: () => Boolean(record?.value && isUndone(record.value)),
    whyOver: () => (record?.value ? whyNotPayable(record.value, deadline) : ''),
  }
}

/** One that has just been made: no page has read it yet. */
export const newOrder = (id: Numeric) => orderPurchase(id, new SingleRecord(() => fetchOrder(id)))
