import type { Matter, Shown } from '@/common/matters'
import type { Numeric } from '@/common/records'
import { SingleRecord } from '@/common/singleRecord'
import { fetchOrder, type Order } from './api'
import { isSettled, orderName, shownButtons } from './states'

export type ReadOrder = Shown & { readonly value: Order | null }

/** An order of a list; `refresh` shows the list as it is now. */
export const listedOrder = (order: Order, { askedAt }: Shown, refresh: () => unknown): ReadOrder => {
  const buttons = (one: Order | null) => one && shownButtons(one).join()
  const follow = (now: Order, before: Order | null) => buttons(now) !== buttons(before) && refresh()
  return new SingleRecord(() => fetchOrder(order.order_id), order, askedAt, follow)
}

/** What is open of an order, whoever changes it. */
export const orderMatter = (id: Numeric, record: ReadOrder | undefined, guess: string): Matter => ({
  name: orderName(id),
  guess,
  record,
  isOver: () => (record?.value ? isSettled(record.value) : undefined),
})

export const orderPurchase = (id: Numeric, record?: ReadOrder) => orderMatter(id, record, '订单可能已经付款')
