import type { PageLink } from '@/config/pageTable'
import type { Numeric } from '@/common/records'
import { removeEmpty } from '@/common/util'
import { isMissing, isSame, toNumber } from '@/common/values'
import type { OrderedGoods } from '@/components/catalogue/api'
import type { Sku } from '@/components/goods/goods'
import { KINDS } from '@/components/goods/kinds'
import { cartPurchase, checkoutRoute } from '@/components/purchase/checkoutRoute'
import type { CgpCart, CgpCartRow } from '@/store/modules/cgp'

/** Goods that have just been added have neither member until the back end's answer brings them, one perhaps empty. */
export const isKnown = (row: CgpCartRow) => 'goods_sku_id' in row || 'goods_name' in row

/** The checkout of everything in the cart that can be ordered now; nothing without such rows. */
export const checkoutLink = ({ goods_rows: rows = [] }: CgpCart): PageLink | '' => {
  const keys = rows
    .filter((row) => !row.tip && isKnown(row) && toNumber(row.goods_num) > 0)
    .map(({ goods_id, goods_sku_id = '' }) => `${goods_id}_${goods_sku_id}`)
  const cart = cartPurchase({ kind: KINDS.community, rows: keys, hasParcel: true, isCommunity: true })
  return keys.length ? checkoutRoute(cart) : ''
}

const rowOf = ({ goods_rows: rows = [] }: CgpCart, id: Numeric) =>
  rows.find(({ goods_id }) => isSame(goods_id, id))

export const countOfGoods = (cart: CgpCart, id: Numeric) => toNumber(rowOf(cart, id)?.goods_num)

/** The variant in the cart, which the list may lack; of other goods the first. */
export const variantOf = (cart: CgpCart, { goods_id, sku = [] }: OrderedGoods): Partial<Sku> => {
  const { goods_sku_id: held, goods_price, line_price, member_coupon_price } = rowOf(cart, goods_id) ?? {}
  if (isMissing(held)) return sku[0] ?? {}
  const listed = sku.find(({ spec_sku_id: id }) => isSame(id, held))
  const own = { spec_sku_id: String(held), goods_price, line_price, member_coupon_price }
  return listed ?? { ...sku[0], ...removeEmpty(own) }
}
