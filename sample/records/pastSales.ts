import { kindOf, KINDS, type GoodsKind } from '../../src/components/goods/kinds.ts'
import { DAY, dayOf, HOUR, MINUTE, now } from '../clock.ts'
import type { Shop } from '../shop.ts'
import type { Business } from './businesses.ts'
import { isOnSale, type Listing } from './goods.ts'
import { isSent, type Handover, type Order } from './orders.ts'
import { pastOrder } from './pastOrder.ts'
import { createAddress } from './purchases.ts'
import { merchantWallet, takeOutRegularly } from './wallets.ts'

const CUSTOMERS =
  '顾西洲,沈一禾,陈默,宋乐,方远,徐青,叶知秋,钱多多,俞文静,金海,陆一鸣,何庆丰,Anna Li,林间,周明'.split(',')

/** What a store sells on any day: neither for members or once for each, nor in a sale or a campaign of its own. */
export const isEveryday = (listing: Listing, ...kinds: GoodsKind[]) => {
  const { spike_id: sale, member_exclusive, is_open_sale, free_id, limit_buy } = listing.goods
  const isPlain =
    Number(sale) < 0 && Number(free_id) < 0 && !member_exclusive && !is_open_sale && limit_buy !== 10
  const isDear = Number(listing.goods.goods_price) > 1000
  return (
    isOnSale(listing) &&
    isPlain &&
    !isDear &&
    kinds.includes(kindOf(listing.goods)) &&
    !listing.more.groupData
  )
}

const [HALF_A_YEAR, PER_DAY] = [170, 2]

/** Nobody buys at night: from nine in the morning until eight in the evening. */
const openingTime = (place: number) =>
  dayOf() - (1 + Math.floor(place / PER_DAY)) * DAY + (9 + ((place * 7) % 11)) * HOUR + (place % 53) * MINUTE

/** What others have bought from a merchant until yesterday, all of it handed over by one of these. */
const createPastSales = (shop: Shop, { id, store: stores }: Business, people: Handover[]): Order[] => {
  const goods = shop.goods.filter(
    (one) => one.goods.bus_id === id && isEveryday(one, KINDS.inStore, KINDS.online),
  )
  return Array.from({ length: goods.length && HALF_A_YEAR * PER_DAY }, (_, place) => {
    const listing = goods[(place * 13 + Math.floor(place / goods.length)) % goods.length]
    // No two merchants sell at the same moment.
    const paid = openingTime(place) + id * 97
    const received = Math.min(paid + (2 + (place % 4)) * HOUR, now() - HOUR)
    const ways = listing.goods.isexpress ? [6, 2, 1] : [6]
    const express_type = kindOf(listing.goods) === KINDS.inStore ? 3 : ways[place % ways.length]
    const goesOut = isSent({ express_type })
    const by = people[place % people.length]
    const [name, phone] = [CUSTOMERS[(place * 4) % CUSTOMERS.length], `138${String(57_100_000 + place * 37)}`]
    return pastOrder(shop, [[listing.goods.goods_id, 1 + (place % 5 === 2 ? 1 : 0)]], {
      express_type,
      by,
      paid,
      received,
      pay_type: place % 3 ? 'wechat' : 'alipay',
      buyer: { name, phone },
      shipped: goesOut ? paid + HOUR : 0,
      address: goesOut ? createAddress({ name, phone, detail: `文三路 ${100 + place} 号` }) : null,
      store: stores.find(({ id: store }) => store === by.store_id),
    })
  })
}

/** The merchant has sold for months, and has taken most of the money out. */
export const sellForMonths = (shop: Shop, business: Business, people: Handover[]) => {
  shop.orders.push(...createPastSales(shop, business, people))
  const wallet = merchantWallet(shop, business.id)
  takeOutRegularly(wallet, 9, [3, 3])
  takeOutRegularly(wallet.cash, 14, [2, 4])
}
