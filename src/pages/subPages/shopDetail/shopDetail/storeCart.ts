import type { PageLink } from '@/config/pageTable'
import { toCents, type Cents } from '@/common/money'
import type { Numeric } from '@/common/records'
import { isSame, toNumber } from '@/common/values'
import type { HeldRow, StoreCart } from '@/components/cart/api'
import { findChosenSku, onlySku } from '@/components/goods/skuChoice'
import { KINDS } from '@/components/goods/kinds'
import { cartPurchase, checkoutRoute } from '@/components/purchase/checkoutRoute'
import type { SpecSku } from './api'

/** How many of a goods item are in the cart; of one that comes in several kinds, those of the first kind. */
export const heldCount = (rows: HeldRow[], goods_id: Numeric) =>
  toNumber(rows.find((row) => isSame(row.goods_id, goods_id))?.total_num)

export interface ChosenSku {
  sku: SpecSku | undefined
  /** In the cart. */
  count: number
  total: Cents
}

/** What the choices name, if there is such a kind. Goods with the same groups have the same SKU ids. */
export const chosenSku = (choices: string[], skus: SpecSku[], rows: HeldRow[]): ChosenSku => {
  const sku = onlySku(choices, skus) ?? findChosenSku(skus, choices)
  const row = rows.find(
    (one) => isSame(one.goods_id, sku?.goods_id) && isSame(one.goods_sku_id, sku?.spec_sku_id),
  )
  const count = sku ? toNumber(row?.total_num) : 0
  return { sku, count, total: toCents(sku?.goods_price) * count }
}

export const isWorthBringing = (price: unknown, startPrice: unknown) => toCents(price) >= toCents(startPrice)

/** The checkout of everything in the cart; nothing where it holds nothing. Rows may stay at 0. */
export const checkoutLink = ({ store_id, cart_type }: StoreCart, rows: HeldRow[]): PageLink | '' => {
  const held = rows
    .filter(({ total_num: count }) => toNumber(count) > 0)
    .map(({ goods_id, goods_sku_id = '' }) => `${goods_id}_${goods_sku_id}`)
  const place = { type: cart_type, storeId: store_id }
  const cart = cartPurchase({ kind: KINDS.online, rows: held, isCourier: true, place })
  return held.length ? checkoutRoute(cart) : ''
}
