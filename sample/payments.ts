import { now } from './clock.ts'
import { cents } from './prices.ts'
import { needAvailable, pay } from './records/deals.ts'
import { createSale, otherSales, type Sale } from './records/otherSales.ts'
import { needUser, Refusal, themeMemory, type Call } from './theme.ts'

/** When the provider was paid for orders, until the shop asks him. */
const paidOutside = themeMemory(() => new Map<string, number>())

/** What the app hands to the provider, who writes to `notice` once he has the money. */
export const askProvider = (order_id: number) => ({
  rehearsal: true,
  prepayId: String(order_id),
  notice: `/sample/paid?order_id=${order_id}`,
})

/** The provider says that he has the money. */
export const notePaid = ({ shop, params }: Call) => paidOutside(shop).set(params.order_id, now())

/** Nobody pays, in cents, another price than the one that he has seen. */
export const needSeenPrice = ({ actual_pay_price, pay_price }: Call['params'], price: number) => {
  const seen = actual_pay_price ?? pay_price
  if (seen !== undefined && cents(seen) !== price) throw new Refusal('价格有变化，请重新打开页面')
}

/** Pays, in cents, for what has no order of goods: from the balance at once, or at a provider; nothing needs neither. */
export const payFor = (
  call: Call,
  price: number,
  title: string,
  deliver: Sale['deliver'],
  /** Without a merchant the operator sells it. */
  given: Partial<Sale> = {},
) => {
  const { user_id } = needUser(call)
  const { shop, params } = call
  needSeenPrice(params, price)
  const sale = createSale(shop, { user_id, price, title, deliver, bus_id: 0, ...given })
  const { order_id } = sale
  needAvailable(shop, sale)
  if (price && params.pay_type !== 'balance') {
    sale.pay_type = params.pay_type ?? ''
    return { order_id, payment: askProvider(order_id) }
  }
  const fault = pay(shop, sale, price ? 'balance' : 'zero')
  if (fault) throw new Refusal(fault)
  return { order_id, ...(!price && { status: 1 }) }
}

/** Asks the provider for the money of what somebody has ordered. */
export const finishPayment = (call: Call) => {
  const { shop, params } = call
  const isMeant = ({ order_id }: { order_id: number }) => String(order_id) === params.order_id
  const sales = otherSales(shop).filter(isMeant)
  const purchase = sales.find(({ paid }) => !paid) ?? sales[0] ?? shop.orders.find(isMeant)
  const time = paidOutside(shop).get(params.order_id)
  if (purchase && !purchase.paid && !time) throw new Refusal('还没有收到付款')
  if (!purchase || !time) return
  if (purchase.user_id !== needUser(call).user_id) return
  paidOutside(shop).delete(params.order_id)
  pay(shop, purchase, purchase.paid ? 'wechat' : purchase.pay_type, time)
}
