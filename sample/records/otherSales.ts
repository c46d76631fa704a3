import { now } from '../clock.ts'
import { money } from '../prices.ts'
import type { Shop } from '../shop.ts'
import { themeMemory } from '../theme.ts'
import type { Purchase } from './orders.ts'

/** Something that is paid without an order of goods: a counter bill, a card, parking. */
export interface Sale extends Purchase {
  /** Who gets the money; 0 the operator. */
  bus_id: number
  /** Where it was sold, if that is known. */
  store_id?: number
  title: string
  /** What its buyer gets for it; refuses when he can't have it any more. */
  deliver: (sale: Sale) => void
}

/** The newest first. */
export const otherSales = themeMemory(() => [] as Sale[])

let nextId = 700_001

type Given = Pick<Sale, 'user_id' | 'bus_id' | 'title'> & Partial<Sale> & { price: number }

export const createSale = (shop: Shop, { price, ...given }: Given) => {
  const sale: Sale = {
    order_id: nextId++,
    pay_price: money(price),
    pay_type: '',
    created: now(),
    paid: 0,
    closed: false,
    points_money: '0.00',
    deliver: () => undefined,
    ...given,
  }
  otherSales(shop).unshift(sale)
  return sale
}
