import { toCents } from '@/common/money'
import type { Numeric } from '@/common/records'
import { isSame } from '@/common/values'
import { chosenSku, hasSpecs, limitOf, priceOf, skuIdOf, type Dish } from './dishes'

/** What the diner has put together at the table; the back end learns of it at the hand-over. */
export interface TableCartRow {
  /** The goods. */
  id: Numeric
  category_id: Numeric
  name: string
  price: Numeric
  number: number
  image?: string
  /** The SKU. */
  props_id: Numeric
  props_text: string
  props?: unknown
  transport_type?: Numeric
}

const isRowOf = (dish: Dish) => (row: TableCartRow) =>
  isSame(row.id, dish.goods_id) && (!hasSpecs(dish) || row.props_text === (chosenSku(dish)?.title ?? ''))

const changeRow = (cart: TableCartRow[], place: number, number: number) =>
  number > 0
    ? cart.map((row, index) => (index === place ? { ...row, number } : row))
    : cart.filter((_, index) => index !== place)

/** How many more of it can be ordered; below 0 where the list of the cart has gone on. */
export const roomFor = (cart: TableCartRow[], dish: Dish) =>
  limitOf(dish) - (cart.find(isRowOf(dish))?.number ?? 0)

/** Up to the dish's limit; what can't be ordered stays out. */
export const addDish = (cart: TableCartRow[], dish: Dish, quantity = 1) => {
  const place = cart.findIndex(isRowOf(dish))
  const held = cart[place]?.number ?? 0
  const number = Math.max(held, Math.min(held + quantity, limitOf(dish)))
  if (place >= 0) return changeRow(cart, place, number)
  const props_id = skuIdOf(dish)
  if (props_id === '') return cart
  const row: TableCartRow = {
    id: dish.goods_id,
    category_id: dish.category_id,
    name: dish.goods_name,
    price: priceOf(dish) || 0,
    number,
    image: dish.images_path,
    props_id,
    props_text: chosenSku(dish)?.title ?? '',
    props: dish.props,
    transport_type: dish.transport_type,
  }
  return [...cart, row]
}

export const takeOne = (cart: TableCartRow[], place: number) =>
  cart[place] ? changeRow(cart, place, cart[place].number - 1) : cart

/** Unlike the menu, the cart doesn't know a dish's limit. */
export const addOne = (cart: TableCartRow[], place: number) => changeRow(cart, place, cart[place].number + 1)

const isSameRow = (one: TableCartRow) => (other: TableCartRow) =>
  isSame(one.id, other.id) && isSame(one.props_id, other.props_id)

const heldIn = (cart: TableCartRow[], row: TableCartRow) => cart.find(isSameRow(row))?.number ?? 0

const withNumbers = (cart: TableCartRow[], numberOf: (row: TableCartRow) => number) =>
  cart.map((row) => ({ ...row, number: numberOf(row) })).filter(({ number }) => number > 0)

export const without = (cart: TableCartRow[], paid: TableCartRow[]) =>
  withNumbers(cart, (row) => row.number - heldIn(paid, row))

/**
 * What the diner has taken out since the order must not be taken out once more when it is paid: he may have put it in
 * again.
 */
export const stillHeld = (ordered: TableCartRow[], cart: TableCartRow[]) =>
  withNumbers(ordered, (row) => Math.min(row.number, heldIn(cart, row)))

export const countOf = (cart: TableCartRow[], isMeant: (row: TableCartRow) => boolean = () => true) =>
  cart.filter(isMeant).reduce((sum, { number }) => sum + number, 0)

/** Yuan as a number: 12.50 reads 12.5. */
export const totalOf = (cart: TableCartRow[]) =>
  cart.reduce((sum, { price, number }) => sum + toCents(price) * number, 0) / 100

/** "101,2|205,1": SKU and count of each row. */
export const goodsData = (cart: TableCartRow[]) =>
  cart.map(({ props_id: id, number }) => `${id},${number}`).join('|')
