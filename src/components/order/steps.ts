import type { Numeric } from '@/common/records'
import type { Outcome, Submission } from '@/common/submission'
import { changeOrder, fetchOrder, type Order } from './api'
import { isClosed, isReceived } from './states'

/** What a buyer does with an order, once. */
export interface OrderStep {
  question: string
  route: string
  /** What may have been done if no answer comes, and how the order tells. */
  guess: string
  isDone: (order: Order) => boolean
}

const receipt = (question: string, route: string): OrderStep => ({
  question,
  route,
  guess: '可能已经确认收货',
  isDone: isReceived,
})

export const CANCEL: OrderStep = {
  question: '确认要取消该订单吗?',
  route: 'user.order/cancel',
  guess: '订单可能已经取消',
  isDone: isClosed,
}
export const RECEIPT = receipt('确认收到商品?', 'user.order/receipt')
export const COURIER_RECEIPT = receipt('确认收货?', 'citydelivery.Index/confirmGoods')

export const takeStep = (
  acting: Pick<Submission, 'send'>,
  { route, guess, isDone }: OrderStep,
  id: Numeric,
  outcome: Outcome<unknown> = {},
) => {
  const check = async () => isDone(await fetchOrder(id))
  const ifLost = { about: `${route} ${id}`, guess, check }
  return acting.send<unknown>(() => changeOrder(route, id), { ...outcome, ifLost })
}
