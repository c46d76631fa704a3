import { cents } from './prices.ts'
import { changeBalance } from './records/purse.ts'
import { needUser, Refusal, themeMemory, type Call } from './theme.ts'

let nextId = 700_001

/** What is handed over as soon as the provider has been paid. */
const awaited = themeMemory(() => new Map<string, () => void>())

/** Orders that the provider has been paid for, until the shop asks it. */
const paidOutside = themeMemory(() => new Set<string>())

/** What the app hands to the provider, who writes to `notice` once he has the money. */
export const askProvider = (order_id: number) => ({
  rehearsal: true,
  prepayId: String(order_id),
  notice: `/sample/paid?order_id=${order_id}`,
})

/** The provider says that he has the money. */
export const notePaid = ({ shop, params }: Call) => paidOutside(shop).add(params.order_id)

/** Nobody pays, in cents, another price than the one that he has seen. */
export const needSeenPrice = ({ actual_pay_price, pay_price }: Call['params'], price: number) => {
  const seen = actual_pay_price ?? pay_price
  if (seen !== undefined && cents(seen) !== price) throw new Refusal('价格有变化，请重新打开页面')
}

/** Pays, in cents, for what has no order in the shop: from the balance at once, or at a provider. */
export const payFor = (
  call: Call,
  price: number,
  what: string,
  handOver: () => void,
  order_id = nextId++,
) => {
  const user = needUser(call)
  needSeenPrice(call.params, price)
  if (call.params.pay_type !== 'balance') {
    awaited(call.shop).set(String(order_id), handOver)
    return { order_id, payment: askProvider(order_id) }
  }
  changeBalance(call.shop, user, -price, what)
  handOver()
  return { order_id }
}

/** Hands over what the provider has the money for; an order of goods is for `settleOrder`. */
export const finishPayment = ({ shop, params: { order_id: id } }: Call, settleOrder: () => void) => {
  if (!paidOutside(shop).delete(id)) return
  const handOver = awaited(shop).get(id) ?? settleOrder
  awaited(shop).delete(id)
  handOver()
}
