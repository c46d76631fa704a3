import { app } from '@/common/app'
import type { Numeric, PayFrom, PendingPayment, Switch } from '@/common/records'
import { UNASKED, type Answer } from '@/common/requests'
import { pause } from '@/common/timing'
import type { PayEnd } from './payments'

/** Where each kind of payment is posted. By GET the first two tell what the order would cost. */
export const PAYMENT_ROUTES: Record<PayFrom, string> = {
  checkout: 'order/buyNow',
  cart: 'order/cart',
  order: 'user.order/pay',
  balance: 'balance.Balance/recharge',
  luck: 'luck.luck/payCode',
  live: 'live.live/liveApplyDoOrder',
  assist: 'assist.Assist/payCode',
  apply: 'user.dealer.Apply/submit',
  cardOrderPay: 'card.card/buyCard',
  payBill: 'phoneBill.Index/payBill',
  payOnline: 'payonline.PayOnline/pay',
  mangopay: 'movie.Movie/payMovieOrder',
  activityCard: 'activityCard/buyCard',
}

/** Answer of a payment route. */
export interface PaidOrder {
  order_id?: Numeric
  /** What the provider needs, passed on unchanged. */
  payment?: unknown
  /** Of an order that costs nothing: it is settled. */
  status?: unknown
}

/** Never rejects: `answer` is there where the back end has taken the payment. */
export const postPayment = (payment: PendingPayment & { pay_type: string }) =>
  new Promise<{ answer?: Answer<PaidOrder>; end: PayEnd }>((resolve) => {
    let answer: Answer<PaidOrder> | undefined
    const take = (body: Answer<PaidOrder>) => void (answer = body)
    const end = (report: PayEnd) => resolve({ answer, end: report })
    app._post_form<PaidOrder>(PAYMENT_ROUTES[payment.pay_from], payment, take, undefined, end)
  })

/** Lets the back end ask the provider whether the money has come: an answer if it has, nothing while it hasn't. */
export const checkPayment = (order_id?: Numeric) =>
  app._postP('user.order/selfCheckOrder', { order_id }, UNASKED).catch(() => undefined)

/** In milliseconds: the longest that anybody waits until the back end knows of the money. */
export const PATIENCE = 5000

/** For a payment without an answer, before people look for what they have bought or pay again. */
export const collectPayment = async (order_id?: Numeric) => {
  if (order_id) await Promise.race([checkPayment(order_id), pause(PATIENCE)])
}

export interface Balance {
  balance?: Numeric
  /** What the operator calls it. */
  str?: string
  /** 2: nobody is offered to pay with an empty one. */
  zero_is_pay?: Numeric
  withdrawal_open?: Switch
  /** The fee, in percent. */
  withdrawal_sale?: Numeric
}

export const fetchBalance = async () =>
  (await app._getP<Balance | null>('balance.Balance/balance')).data ?? null
