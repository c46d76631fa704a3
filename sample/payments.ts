import { changeBalance } from './records/purse.ts'
import { needUser, themeMemory, type Call } from './theme.ts'

let nextId = 700_001

/** What is handed over as soon as the provider has been paid. */
const awaited = themeMemory(() => new Map<string, () => void>())

/** Pays, in cents, for what has no order in the shop: from the balance at once, or at a provider. */
export const payFor = (
  call: Call,
  price: number,
  what: string,
  handOver: () => void,
  order_id = nextId++,
) => {
  const user = needUser(call)
  if (call.params.pay_type !== 'balance') {
    awaited(call.shop).set(String(order_id), handOver)
    return { order_id, payment: { rehearsal: true } }
  }
  changeBalance(call.shop, user, -price, what)
  handOver()
  return { order_id }
}

export const finishPayment = ({ shop, params }: Call) => {
  awaited(shop).get(params.order_id)?.()
  awaited(shop).delete(params.order_id)
}
