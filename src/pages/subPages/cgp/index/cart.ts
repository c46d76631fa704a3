import type { PageLink } from '@/config/pageTable'
import type { Numeric } from '@/common/records'
import { isSame, toNumber } from '@/common/values'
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

export const countOfGoods = ({ goods_rows: rows = [] }: CgpCart, id: Numeric) =>
  toNumber(rows.find(({ goods_id }) => isSame(goods_id, id))?.goods_num)
