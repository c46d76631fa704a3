import { sharedNow } from '@/common/clock'
import { isSame, listOf, toNumber } from '@/common/values'
import { kindOf } from '@/components/goods/kinds'
import { isPastItsDays } from '@/components/purchase/checkoutRefusal'
import { savingsWith } from '@/components/purchase/sales'

/** What a goods record says of it. Rows of lists leave most of it out. */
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
 * A cart knows neither days, holders and accounts nor packages, prices that rise with the count and campaigns. Goods of a
 * group, a bargain or a flash sale may go in: at the ordinary price.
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

/** May be put into a cart from a page or a list: there, goods of a sale would cost what they cost without it. */
export const mayEnterCart = (goods: CartGoods) => !toNumber(goods.sale_type) && fitsCart(goods)
