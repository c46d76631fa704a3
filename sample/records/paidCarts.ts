import { cents, money, partsOf } from '../prices.ts'
import type { Shop } from '../shop.ts'
import { BY_LEADER } from './communityOrders.ts'
import { Refusal, sentList } from '../theme.ts'
import { findListing } from './goods.ts'
import { memberSaving } from './membership.ts'
import { createOrder, totalOf, type Order, type OrderLine } from './orders.ts'

export interface SentShop {
  addressOrStore?: string
  goods_list: { goods_id: string; goods_num: number; goods_sku_id: string }[]
}

/** What the checkout of a cart sends, merchant by merchant. */
export const sentShops = ({ goods_list: sent }: Record<string, string>) => {
  const shops = sentList<SentShop>(sent, 'base64')
  if (!shops.every(({ goods_list: rows }) => Array.isArray(rows))) throw new Refusal('内容有误，请重试')
  return shops
}

/**
 * Each merchant sends, and earns by, what is his: a paid cart becomes an order for each of them, and the amounts of these
 * add up to its own.
 */
export const splitByMerchant = (shop: Shop, order: Order) => {
  const storeIds = sentShops(order.asked).map(({ addressOrStore }) => String(addressOrStore))
  const merchants = [...new Set(order.lines.map(({ bus_id }) => bus_id))]
  if (merchants.length === 1 || order.express_type === BY_LEADER) return [order]
  const lines = merchants.map((id) => order.lines.filter(({ bus_id }) => bus_id === id))
  const sharesOf = (amount: unknown, weights: number[]) => partsOf(cents(amount), weights)
  const even = merchants.map(() => 1)
  const [express, packing] = [order.express_price, order.packing_fee].map((fee) => sharesOf(fee, even))
  // A member price belongs to its goods; coupon and points count on what is left of all.
  const savedOn = (line: OrderLine) => memberSaving(findListing({ shop }, line.goods_id)) * line.count
  const member = sharesOf(
    order.member_saving,
    lines.map((own) => own.reduce((sum, line) => sum + savedOn(line), 0)),
  )
  const rests = lines.map((own, place) => totalOf(own) - member[place])
  const [coupon, points] = [order.coupon_price, order.points_money].map((cut) => sharesOf(cut, rests))
  const parts = lines.map((own, place): Partial<Order> => {
    const [total, card] = [totalOf(own), place ? 0 : cents(order.card_price)]
    const fees = express[place] + packing[place]
    const off = coupon[place] + points[place] + member[place]
    return {
      lines: own,
      total_price: money(total),
      express_price: money(express[place]),
      packing_fee: money(packing[place]),
      coupon_price: money(coupon[place]),
      points_money: money(points[place]),
      pay_price: money(total + fees + card - off),
      store: shop.businesses.flatMap(({ store }) => store).find(({ id }) => String(id) === storeIds[place]),
      ...(order.member_saving && { member_saving: money(member[place]) }),
    }
  })
  const others = parts.slice(1).map((part) => {
    const { order_id, order_no } = createOrder({ created: order.created })
    // Codes are made of each, and the membership was bought with the first.
    const own = { order_id, order_no, codes: [], card_price: undefined, paidWith: order.order_id }
    return { ...order, ...part, ...own, asked: { userDeaerID: order.asked.userDeaerID } }
  })
  shop.orders.unshift(...others)
  return [Object.assign(order, parts[0]), ...others]
}
