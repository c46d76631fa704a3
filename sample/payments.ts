import { cents } from './prices.ts'
import { changeBalance } from './records/purse.ts'
import { needUser, Refusal, themeMemory, type Call } from './theme.ts'

let nextId = 700_001

/** What is handed over as soon as the provider has been paid. */
const awaited = themeMemory(() => new Map<string, () => void>())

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
    return { order_id, payment: { rehearsal: true } }
  }
  changeBalance(call.shop, user, -price, what)
  handOver()
  return { order_id }
}

/** False for what this provider was never asked to pay. */
export const finishPayment = ({ shop, params }: Call) => {
  awaited(shop).get(params.order_id)?.()
  return awaited(shop).delete(params.order_id)
}
