import { DAY, dayText, HOUR, MINUTE, now } from '../clock.ts'
import { cents, money } from '../prices.ts'
import type { Shop } from '../shop.ts'
import { activityCards } from './activityCards.ts'
import { findListing } from './goods.ts'
import { isSent, type Order } from './orders.ts'
import { pastOrder } from './pastOrder.ts'
import { createAddress } from './purchases.ts'

const CUSTOMERS: [name: string, phone: string, detail: string][] = [
  ['顾西洲', '13900000021', '古墩路 701 号 紫金广场 B 座 1503'],
  ['沈一禾', '13900000022', '文一西路 588 号 西溪首座 A2 幢 大堂前台'],
  ['欧阳明月', '13900000023', '教工路 18 号 世贸丽晶城 欧美中心 C 区 2 单元 2109 室'],
  ['陈默', '13900000024', '学院路 77 号 黄龙国际中心 F 座'],
  ['Anna Li', '13900000025', '曙光路 122 号 世贸君澜酒店 前台转 1808'],
]

const LATTE = 3
const DRIP_COFFEE = 4

/** What others have bought in the coffee house that the shopper runs, the newest first. */
export const createCustomerOrders = (shop: Shop): Order[] => {
  const sold = (express_type: number, customer: number, minutes: number, given: Partial<Order> = {}) => {
    const goodsId = express_type === 1 ? DRIP_COFFEE : LATTE
    const [name, phone, detail] = CUSTOMERS[customer]
    return pastOrder(shop, [[goodsId, 1 + (customer % 3)]], {
      express_type,
      created: now() - minutes * MINUTE,
      paid: now() - (minutes - 1) * MINUTE,
      buyer: { name, phone },
      address: isSent({ express_type }) ? createAddress({ name, phone, detail }) : null,
      store: express_type === 2 ? shop.businesses[1].store[0] : undefined,
      ...given,
    })
  }
  const ago = (time: number) => now() - time
  const { kinds, cards } = activityCards(shop)
  const { id: houseCard, covers } = kinds.find(({ bus_id }) => bus_id === shop.businesses[1].id)!
  const [[covered, price]] = Object.entries(covers)
  const { goods_price: regular } = findListing({ shop }, covered).goods
  const holders = cards.filter(({ kind, status }) => kind === houseCard && status === 2)
  const byCard = holders.map(({ id, person, activated }) =>
    pastOrder(shop, [[covered, 1]], {
      express_type: 3,
      paid: activated + 90 * MINUTE,
      received: activated + 2 * HOUR,
      booked: { from: dayText(activated), name: person.name },
      buyer: person,
      cards: [id],
      card_saving: money(cents(regular) - cents(price)),
    }),
  )
  return [
    ...byCard,
    sold(6, 1, 4),
    sold(6, 4, 9),
    sold(1, 0, 25),
    sold(2, 3, 40),
    sold(1, 2, 130, { remark: '送人的，请不要放小票' }),
    sold(1, 4, 190, { invoice: [{ invoice_id: 3, status: 0 }] }),
    sold(6, 2, 55, { shipped: ago(20 * MINUTE) }),
    sold(3, 0, 300),
    sold(1, 3, 1500, { shipped: ago(20 * HOUR) }),
    sold(6, 3, 1600, { received: ago(DAY) }),
    sold(1, 1, 4400, { shipped: ago(2 * DAY), received: ago(DAY) }),
    sold(2, 2, 5900, { received: ago(4 * DAY) }),
    sold(1, 4, 7300, { paid: 0, closed: true, pay_type: '' }),
  ]
}
