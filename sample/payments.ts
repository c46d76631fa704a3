import { MINUTE, now } from './clock.ts'
import { cents } from './prices.ts'
import { needAvailable, pay } from './records/deals.ts'
import { createSale, otherSales, type Sale } from './records/otherSales.ts'
import type { Shop } from './shop.ts'
import { needUser, Refusal, themeMemory, type Call } from './theme.ts'

/** When the provider was paid for orders, until the shop asks him. */
const paidOutside = themeMemory(() => new Map<string, number>())

const PROVIDERS = ['wechat', 'alipay']

/** What the app hands to the provider, who writes to `notice` once he has the money. */
export const askProvider = (order_id: number, provider: string) => {
  if (!PROVIDERS.includes(provider)) throw new Refusal('请选择支付方式')
  return { rehearsal: true, prepayId: String(order_id), notice: `/sample/paid?order_id=${order_id}` }
}

/** The provider says that he has the money. */
export const notePaid = ({ shop, params }: Call) => paidOutside(shop).set(params.order_id, now())

export const hasPaidOutside = (shop: Shop, { order_id }: { order_id: number }) =>
  paidOutside(shop).has(String(order_id))

/** In cents, what somebody has typed; empty is nothing. */
export const typedAmount = (text = '') => {
  if (!/^(\d+(\.\d{1,2})?)?$/.test(text)) throw new Refusal('金额有误，请重新输入')
  return cents(text)
}

/** `price` in cents: nobody pays another one than he has seen. */
export const needSeenPrice = ({ actual_pay_price, pay_price }: Call['params'], price: number) => {
  const seen = actual_pay_price ?? pay_price
  if (seen !== undefined && cents(seen) !== price) throw new Refusal('价格有变化，请重新打开页面')
}

/** For `price` cents, without an order of goods: from the balance at once, or at a provider; for nothing, neither. */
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
    sale.pay_type = params.pay_type
    return { order_id, payment: askProvider(order_id, params.pay_type) }
  }
  const fault = pay(shop, sale, price ? 'balance' : 'zero')
  if (fault) throw new Refusal(fault)
  return { order_id, ...(!price && { status: 1 }) }
}

const findPurchase = (shop: Shop, id: string) => {
  const isMeant = ({ order_id }: { order_id: number }) => String(order_id) === id
  const sales = otherSales(shop).filter(isMeant)
  return sales.find(({ paid }) => !paid) ?? sales[0] ?? shop.orders.find(isMeant)
}

/** Takes the money that the provider has. */
const collect = (shop: Shop, id: string, time: number) => {
  const purchase = findPurchase(shop, id)
  paidOutside(shop).delete(id)
  if (purchase) pay(shop, purchase, purchase.paid ? 'wechat' : purchase.pay_type, time)
}

/** Asks the provider for the money of what somebody has ordered. */
export const finishPayment = (call: Call) => {
  const { shop, params } = call
  const purchase = findPurchase(shop, params.order_id)
  const time = paidOutside(shop).get(params.order_id)
  if (purchase && !purchase.paid && !time) throw new Refusal('还没有收到付款')
  if (time && purchase?.user_id === needUser(call).user_id) collect(shop, params.order_id, time)
}

/** The provider writes by himself, too, but he takes his time. */
const TIME_TO_WRITE = 2 * MINUTE

export const hearProvider = (shop: Shop) => {
  for (const [id, time] of paidOutside(shop)) if (now() > time + TIME_TO_WRITE) collect(shop, id, time)
}
