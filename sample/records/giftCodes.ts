import type { Shop } from '../shop.ts'
import { cents, partsOf } from '../prices.ts'
import { findListing } from './goods.ts'
import { sellersOf } from './places.ts'
import { createCode, type Code, type Order, type OrderLine } from './orders.ts'

/** One for each piece; a gift package has one for each of its parts, which merchants of their own give. */
export const codesFor = (shop: Shop, lines: OrderLine[]): Code[] =>
  lines.flatMap(({ goods_id, count, free = 0, price }, line) => {
    const { gift = [] } = findListing({ shop }, goods_id).goods
    const worths = partsOf(
      cents(price),
      gift.map((part) => cents(part.price)),
    )
    const parts = gift.map(({ title = '', store_ids: stores = [] }, place) => ({
      gift_title: title,
      worth: worths[place],
      bus_ids: shop.businesses
        .filter(({ store }) => store.some(({ id }) => stores.map(Number).includes(id)))
        .map(({ id }) => id),
    }))
    const piece = parts.length ? parts : [{ worth: cents(price) }]
    return Array.from({ length: count + free }, (_, place) =>
      piece.map((part) => createCode({ ...part, line, ...(place >= count && { worth: 0, is_give: 1 }) })),
    ).flat()
  })

/** The codes of an order that a merchant takes. */
export const codesAt = ({ codes, lines }: Order, busId: number) =>
  codes.filter(({ bus_ids: givers = [lines[0]?.bus_id] }) => givers.includes(busId))

/** The stores that take all of these codes, or the one where an order is fetched. */
export const countersOf = (shop: Shop, { lines, store, express_type }: Order, codes: Code[] = []) => {
  if (express_type === 2 && store) return [store]
  const sellers = (line = 0) => sellersOf(shop, findListing({ shop }, lines[line].goods_id))
  return codes.reduce(
    (stores, { line, bus_ids: givers }) =>
      stores.filter((one) => sellers(line).includes(one) && (!givers || givers.includes(one.bus_id))),
    sellers(codes[0]?.line),
  )
}

/** Those who give the parts of a package, as its order tells them; nobody for other orders. */
export const giversOf = ({ businesses }: Shop, { codes }: Order) =>
  businesses.flatMap(({ id, name, logo, store }) => {
    const own = codes.find(({ bus_ids: givers }) => givers?.includes(id))
    const stores = store.map((one) => ({ ...one, detailed_address: one.address }))
    return own ? { id, name, logo: { file_path: logo }, goods_name: own.gift_title, store: stores } : []
  })
