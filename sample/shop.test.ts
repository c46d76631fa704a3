import { expect, test } from 'vitest'
import type { Sku } from '../src/components/goods/goods'
import type { LayoutItem } from '../src/components/page/layout'
import { isOpen } from './appPages'
import { createBackend } from './backend'
import { cents, money } from './prices'
import { cutBy, openBargain } from './records/bargains'
import { createShop, tokenOf } from './shop'

const shop = createShop()
const backend = createBackend(shop)
const token = tokenOf(shop.users[0])
const ask = <Data>(route: string, params: Record<string, string> = {}) =>
  backend(route, { params: { token, ...params } }).data as Data

interface Row {
  goods_id: number
  price?: string
  goods_price?: string
  goods_min_price?: string
}

const home = ask<LayoutItem[]>('diy.Diy/getHomeConfigInfo')

test('goods cost the same on the home page, on their own page, in the cart and at the checkout', () => {
  const rows = home.flatMap(({ key, data }) => {
    if (key === 'goodscol') return data as Row[]
    if (key !== 'newmarketspike') return []
    const slots = (data as { data: { spike_time: number; spikeList: Row[] }[] }).data
    return slots.filter(({ spike_time: from }) => from <= Date.now() / 1000).at(-1)!.spikeList
  })
  expect(rows.length).toBeGreaterThan(15)
  for (const row of rows) {
    const goods_id = String(row.goods_id)
    const { detail } = ask<{ detail: { sku: Sku[] } }>('goods/detail', { goods_id })
    const [sku] = [...detail.sku].sort((one, other) => cents(one.goods_price) - cents(other.goods_price))
    const price = money(cents(sku.goods_price))
    const bill = ask<{ order_total_price: string }>('order/buyNow', {
      goods_id,
      goods_sku_id: sku.spec_sku_id,
    })
    shop.cart = [{ user_id: shop.users[0].user_id, goods_id, goods_sku_id: sku.spec_sku_id, count: 1 }]
    const kinds = ['20', '70'].flatMap(
      (type) => ask<{ goods_list: { goods_list: Row[] }[] }>('cart/lists', { type }).goods_list,
    )
    expect(
      [row.price ?? row.goods_min_price, bill.order_total_price, kinds[0].goods_list[0].goods_price],
      `goods ${goods_id}`,
    ).toEqual([price, price, price])
  }
})

test('no two goods, merchants or stores have the same id, whichever themes brought them', () => {
  const lists = [
    shop.goods.map(({ goods }) => Number(goods.goods_id)),
    shop.businesses.map(({ id }) => id),
    shop.businesses.flatMap(({ store }) => store.map(({ id }) => id)),
  ]
  for (const ids of lists) expect(ids.filter((id, place) => ids.indexOf(id) < place)).toEqual([])
})

test('whoever bargains pays what his friends have made of the price, and nobody else does', () => {
  const listing = shop.goods.find(({ goods }) => goods.goods_id === 110)!
  const bargain = openBargain(shop, listing, shop.users[0])
  const cut = cutBy(bargain, shop.users[1])
  const bill = { goods_id: '110', order_type: '5', group_id: String(bargain.id) }
  const priceFor = (asker: string) =>
    ask<{ order_total_price: string }>('order/buyNow', { ...bill, token: asker }).order_total_price
  // He has taken 8.80 off himself by starting.
  expect(priceFor(token)).toBe(money(29900 - 880 - cents(cut)))
  expect(priceFor(tokenOf(shop.users[1]))).toBe('299.00')
})

test('a store is equally far away on every page that shows its distance', () => {
  interface Far {
    id: number
    width?: string
    distance?: number
    store_id?: number
  }
  const place = { lat: '30.2100', lng: '120.2100' }
  const lists: Far[][] = [
    ask<Far[]>('Business/lists', { ...place, bus_id: '1' }),
    ask<{ data: Far[] }>('Business/storeInfo', place).data,
    ask<{ data: Far[] }>('Business/storeList', { ...place, page: '1' }).data,
    ask<{ data: Far[] }>('card.card/cardBusiness', { ...place, card_class_id: '4' }).data,
    [ask<Far>('Business/storeDetail', { ...place, store_id: '302' })],
  ]
  const ways = lists.map((rows) => {
    const row = rows.find((one) => (one.store_id ?? one.id) === 302)
    return Number(row?.width ?? row?.distance)
  })
  expect(ways).toEqual(lists.map(() => 0.24))
})

test('every link of the composed pages leads to a page', () => {
  const pages = [
    home,
    shop.discovery,
    ...['90', '101'].map((page_id) => ask('diy.Diy/getHomeConfigInfo', { page_id })),
  ]
  const links = [...JSON.stringify(pages).matchAll(/"path":"(pages[^"]+)"/g)].map(([, link]) => link)
  expect(links.length).toBeGreaterThan(20)
  expect(links.filter((link) => !isOpen(link))).toEqual([])
})
