import type { Numeric } from './records'

interface Cart {
  /** An order stands, paid or not: of this table, if it is for one. */
  ordered: (orderId: string, table: Numeric) => void
  /** An order has been paid, at the checkout or from a page with orders. */
  paid: (orderId: string) => void
}

const carts = new Set<Cart>()

/** For pages that hold a cart of their own: what is ordered stays in it until that very order has been paid. */
export const followOrders = (cart: Cart) => {
  carts.add(cart)
  return () => void carts.delete(cart)
}

export const reportOrdered = (orderId: Numeric | undefined, table: Numeric) =>
  carts.forEach(({ ordered }) => ordered(String(orderId), table))

export const reportPaid = (orderId: Numeric | undefined) => carts.forEach(({ paid }) => paid(String(orderId)))
