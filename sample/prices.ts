import { DAY, HOUR, isWeekend, now } from './clock.ts'
import { isOnSale, opensLater, type Goods, type Listing } from './records/goods.ts'

/** What goods cost at this moment, wherever they stand. */

/** Flash sales by the hour last this long, in seconds. */
export const SLOT = 2 * HOUR
/** They take turns: each comes back after this time. */
const ROUND = 3 * SLOT

/** Begin of the slot that runs, or of one so many slots later. */
export const slotStart = (later = 0) => now() - (now() % SLOT) + later * SLOT

export const cents = (amount: unknown) => Math.round(Number(amount || 0) * 100)
export const money = (amount: number) => (amount / 100).toFixed(2)

/** Yuan that a ticket costs more on weekends. */
export const WEEKEND = 20

/** What a ticket costs on a day, in cents. */
export const dayPrice = (price: unknown, day: number) => cents(price) + (isWeekend(day) ? WEEKEND * 100 : 0)

/** An amount in parts by their weight, equal ones if none weighs anything; together they are the whole. */
export const partsOf = (amount: number, given: number[]) => {
  const weights = given.some(Boolean) ? given : given.map(() => 1)
  const total = weights.reduce((sum, weight) => sum + weight, 0)
  let [passed, spent] = [0, 0]
  return weights.map((weight) => {
    passed += weight
    const part = Math.round((amount * passed) / total) - spent
    spent += part
    return part
  })
}

export const cheapestFirst = <Sku extends { goods_price?: unknown }>(skus: Sku[]) =>
  [...skus].sort((one, other) => cents(one.goods_price) - cents(other.goods_price))

export const lowest = (prices: unknown[]) => money(Math.min(...prices.map(cents)))

const saleTimes = ({ goods, firstSale }: Listing) => {
  if (firstSale === undefined)
    return { start_time: Number(goods.start_time), end_time: Number(goods.end_time) }
  // A sale that is over stays for the length of a slot.
  const rounds = Math.floor((now() - firstSale + SLOT) / ROUND)
  const start_time = firstSale + rounds * ROUND
  return { start_time, end_time: start_time + SLOT }
}

/** Where the first pieces cost less, and members pay even less: at the price of the next one. */
const atTier = (goods: Goods, isMember?: unknown): Goods => {
  const tier = goods.step_price?.find(({ type }) => Number(type) === 1)
  if (!tier) return goods
  const goods_price = money(cents(isMember ? tier.member_step_price : tier.step_price))
  const sku = goods.sku.map((one) => ({ ...one, line_price: one.goods_price, goods_price }))
  return { ...goods, sku, goods_price, goods_min_price: goods_price, line_price: goods.goods_min_price }
}

/** A flash sale changes prices while it runs, and goes two days after its end, unless somebody comes for it. */
export const currentGoods = (listing: Listing, askedSale = '', isMember?: unknown): Goods => {
  const { salePrices } = listing
  const goods: Goods = { ...listing.goods, is_open_sale: opensLater(listing.goods) ? 1 : 0 }
  if (!(Number(goods.spike_id) > 0)) return { ...atTier(goods, isMember), spike_id: -1 }
  const [time, times] = [now(), saleTimes(listing)]
  if (time >= times.end_time + 2 * DAY && String(goods.spike_id) !== askedSale) {
    return { ...goods, spike_id: -1 }
  }
  const sale = { ...goods, ...times, sale_type: 1 }
  if (time < times.start_time || time >= times.end_time) return sale
  const sku = goods.sku.map((one, index) => {
    const price = salePrices?.[index]
    return price ? { ...one, line_price: one.goods_price, goods_price: price } : one
  })
  const price = lowest(sku.map((one) => one.goods_price))
  return { ...sale, sku, goods_price: price, goods_min_price: price, line_price: goods.goods_min_price }
}

/** Goods of the flash sales as the home page lists them, for the slot that begins so many slots from now. */
export const saleGoods = (listings: Listing[], later: number) => {
  const [start, end] = [slotStart(later), slotStart(later + 1)]
  return listings.filter(isOnSale).flatMap((listing) => {
    const { goods, salePrices = [] } = listing
    if (!(Number(goods.spike_id) > 0)) return []
    const { start_time: from, end_time: to } = saleTimes(listing)
    const isListed = later
      ? from >= start && from < end && (later > 0 || to <= end)
      : from < end && to > now()
    if (!isListed) return []
    const [stock, sold] = [Number(goods.stock_num), Number(goods.goods_sales)]
    return {
      goods_id: goods.goods_id,
      spike_id: goods.spike_id,
      file: goods.goods_image,
      goods_name: goods.goods_name,
      price: lowest(salePrices.filter(Boolean)),
      old_price: goods.goods_min_price,
      stock: stock + sold,
      stk: stock,
      sales_volume: Math.round((100 * sold) / (stock + sold)),
      member_price: '0',
      dealer_money: '0',
    }
  })
}

/** The slots with goods, from so many slots after this one to the same time tomorrow. */
export const saleSlots = (listings: Listing[], first: number) =>
  Array.from({ length: DAY / SLOT + 1 - first }, (_, place) => first + place)
    .map((later) => ({ later, start: slotStart(later), goods: saleGoods(listings, later) }))
    .filter(({ goods }) => goods.length)

/** In cents. */
const EXPRESS_FEE = 800
const FREE_FROM = 9900
const CITY_FEE = 500
const PACKING_FEE = 100

/** What a parcel costs, and what couriers do: one comes to each merchant. */
export const feesOf = (express_type: number | undefined, total: number, merchants = 1) => ({
  express_price: money(
    express_type === 1 && total < FREE_FROM ? EXPRESS_FEE : express_type === 6 ? CITY_FEE * merchants : 0,
  ),
  packing_fee: money(express_type === 6 ? PACKING_FEE * merchants : 0),
})
