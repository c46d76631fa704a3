import { app } from '@/common/app'
import { asSender } from '@/common/asker'
import { loggedIn } from '@/common/person'
import type { ImageRecord, Numeric, State, Switch } from '@/common/records'
import { UNASKED, type Params } from '@/common/requests'
import { listOf, toNumber, withLists } from '@/common/values'

/** The cart of one store, for its deliveries or its tables; without it the person's ordinary one is meant. */
export interface StoreCart {
  store_id: Numeric
  cart_type: 'store_wm' | 'store_scan'
}

export interface CartItem extends Partial<StoreCart> {
  goods_id: Numeric
  goods_sku_id?: Numeric
}

const ADD = 'cart/add'

/** One piece, as the goods page puts it in. */
export const addToCart = (item: CartItem) =>
  asSender(() => app._getP<{ cart_total_num?: Numeric } | null>(ADD, { ...item }))

/** Adds so many pieces, or takes them out. */
export const changeCart = (item: CartItem, difference: number) =>
  asSender(() => app._postP(difference > 0 ? ADD : 'cart/sub', { ...item, goods_num: Math.abs(difference) }))

/** Whoever is not logged in may look into a cart, an empty one, without being sent to the login. */
export const asVisitor = () => (loggedIn() === 'no' ? { no_login: 1 } : {})

/** What a cart holds, as the pages that order from a list count it. */
export interface HeldRow {
  goods_id: Numeric
  /** The ids of its choices, joined by "_". */
  goods_sku_id?: Numeric
  goods_name?: string
  image?: ImageRecord[]
  goods_price?: Numeric
  goods_sku?: { line_price?: Numeric; goods_attr?: string }
  goods_sales?: Numeric
  total_num: Numeric
  category?: { category_id: Numeric }[]
}

export const fetchHeldRows = async (cart: Params, ask = app._getP) => {
  const { data } = await ask<HeldRow[] | null>('cart/cartAll', { ...cart, ...asVisitor() })
  return listOf(withLists(data, 'image', 'category'))
}

/** For the badge of the cart. A visitor has none, and nobody is told if the cart can't be read. */
export const fetchWholeCart = async () =>
  loggedIn() === 'no'
    ? []
    : fetchHeldRows({ no_login: 1 }, (route, params) => app._postP(route, params, UNASKED))

/** What the badge reads, on every page: all pieces, however they reach the person. */
export const countPieces = (rows: HeldRow[] | null) =>
  listOf(rows).reduce((sum, { total_num: count }) => sum + toNumber(count), 0)

export interface CartRow {
  goods_id: Numeric
  /** Missing for goods with nothing to choose. */
  goods_sku_id?: Numeric
  goods_name: string
  image?: ImageRecord[]
  spec_type?: State<10 | 20>
  /** Missing once the merchant has taken the variant away. */
  goods_sku?: { goods_attr?: string; stock_num: Numeric } | null
  goods_price: Numeric
  total_num: number
  total_price: Numeric
  transport_type: Numeric
  iszt?: Switch
  isexpress?: Switch
  run_errands?: Switch
  is_member_price?: Switch
  checked: boolean
}

export interface CartGroup {
  id: Numeric
  name?: string
  goods_list: CartRow[]
}

/** The cart with its merchants, as its own page shows it. */
export interface Cart {
  goods_list?: CartGroup[]
  /** By place: 0 used in a store, 1 picked up, 2 sent, 3 delivered in the city. Kinds without goods may be missing. */
  cart_num?: Record<number, Numeric>
  self_state?: Numeric
  express_state?: Numeric
  cart_open?: Switch
  default_check?: Numeric
  order_total_num?: Numeric
}

export const fetchCart = async (search: { type: string }) => {
  const { data } = await app._getP<Cart | null>('cart/lists', search)
  return withLists(data, 'goods_list', 'goods_list.goods_list', 'goods_list.goods_list.image')
}
