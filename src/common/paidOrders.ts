import type { Numeric } from './records'

interface Cart {
  /** An order has been created, paid or not. `table`: where it is served, if people ordered at a table. */
  ordered: (orderId: string, table: Numeric) => void
  paid: (orderId: string) => void
}

const carts = new Set<Cart>()

/** For pages with a cart of their own: goods stay in it until the order that was made of them has been paid. */
export const followOrders = (cart: Cart) => {
  carts.add(cart)
  return () => void carts.delete(cart)
}

export const reportOrdered = (orderId: Numeric | undefined, table: Numeric) =>
  carts.forEach(({ ordered }) => ordered(String(orderId), table))

/** Also for each paid order that a list shows. */
export const emptyCartOf = (orderId: Numeric | undefined) =>
  carts.forEach(({ paid }) => paid(String(orderId)))
