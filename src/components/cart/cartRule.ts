import { sharedNow } from '@/common/clock'
import { isSame, listOf, toNumber } from '@/common/values'
import { kindOf } from '@/components/goods/kinds'
import { isPastItsDays } from '@/components/purchase/checkoutRefusal'
import { savingsWith } from '@/components/purchase/sales'

/** What decides whether goods fit into a cart. Rows of lists leave most of it out. */
export interface CartGoods {
  transport_type?: unknown
  sale_type?: unknown
  free_id?: unknown
  is_meal?: unknown
  is_reservation?: unknown
  is_open_sale?: unknown
  is_step_price?: unknown
  step_price?: unknown[]
  gift?: unknown[]
  effect?: unknown
  validity?: unknown
  validity_starttime?: unknown[]
}

/**
 * A cart can't hold booked days, travellers or accounts, packages, tiered prices or what a campaign gives. Goods of a
 * group, a bargain or a flash sale fit, but at their ordinary price.
 */
export const fitsCart = (goods: CartGoods) =>
  kindOf(goods).entersCart &&
  savingsWith({ free_id: goods.free_id, is_meal: goods.is_meal }).cart &&
  !isSame(goods.is_reservation, 1) &&
  !isSame(goods.is_step_price, 1) &&
  !listOf(goods.step_price).length &&
  !listOf(goods.gift).length &&
  !isOpenLater(goods) &&
  !isPastItsDays(goods, sharedNow())

const isOpenLater = ({ is_open_sale: state }: CartGoods) => isSame(state, 1) || isSame(state, 2)

/** For pages and lists: they put no goods of a sale into the cart, where these would cost their ordinary price. */
export const mayEnterCart = (goods: CartGoods) => !toNumber(goods.sale_type) && fitsCart(goods)
