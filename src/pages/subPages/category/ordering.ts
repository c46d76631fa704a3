import type { Numeric } from '@/common/records'
import { isOn, isSame, toNumber } from '@/common/values'
import type { HeldRow } from '@/components/cart/api'
import { mayEnterCart } from '@/components/cart/cartRule'
import { SOLD_OUT, saleWord, type Ordering } from '@/components/catalogue/ordering'
import type { QuickGoods } from './api'

/** Whether a goods item goes into the cart from the list, and what it says when it doesn't. */
export const orderingOf = (goods: QuickGoods, isCartOpen: boolean): Ordering => {
  if (isSame(goods.has_sale, 1)) return SOLD_OUT
  const sale = saleWord(goods.sale_type)
  const isPlain = mayEnterCart(goods) && isSame(goods.spec_type, 10)
  if (isCartOpen && isPlain && isOn(goods.is_shopping_cart)) return 'stepper'
  return sale
}

export const countOfGoods = (cart: HeldRow[], id: Numeric) =>
  toNumber(cart.find((row) => isSame(row.goods_id, id))?.total_num)
