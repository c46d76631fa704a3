import { KINDS } from '../../src/components/goods/kinds.ts'
import { HOUR, now } from '../clock.ts'
import type { Shop } from '../shop.ts'
import { isEveryday } from './pastSales.ts'
import type { Order } from './orders.ts'
import { pastOrder } from './pastOrder.ts'

/** Pieces, hours since, and whether the clerk handed it over, or else the administrator in the other store. */
const USED: [count: number, hours: number, byClerk: boolean][] = [
  [2, 1, true],
  [1, 3, true],
  [1, 5, false],
  [3, 26, true],
  [2, 29, false],
  [1, 76, true],
]

/** What the coffee house has handed over against a code in the last days. */
export const createWriteOffs = (shop: Shop): Order[] => {
  const cafe = shop.businesses[1]
  const [boss, clerk] = shop.users
  const sold = shop.goods.filter((one) => isEveryday(one, KINDS.inStore) && one.goods.bus_id === cafe.id)
  return USED.map(([count, hours, byClerk], index) => {
    const time = now() - hours * HOUR
    const store = cafe.store[byClerk ? 0 : 1]
    return pastOrder(shop, [[sold[index % sold.length].goods.goods_id, count]], {
      express_type: 3,
      paid: time - 2 * HOUR,
      received: time,
      by: { user_id: (byClerk ? clerk : boss).user_id, store_id: store.id },
      store,
      buyer: { name: ['顾西洲', '沈一禾', '陈默'][index % 3], phone: `1390000002${index}` },
    })
  })
}
