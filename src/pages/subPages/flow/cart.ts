import { fromCents, toCents } from '@/common/money'
import { isSame, toNumber } from '@/common/values'
import type { Cart, CartGroup, CartRow } from '@/components/cart/api'
import { CART_TABS } from '@/components/cart/tabs'
import { KINDS } from '@/components/goods/kinds'
import { isSoldOut } from '@/components/goods/skuChoice'
import { cartPurchase } from '@/components/purchase/checkoutRoute'

export interface CartTab {
  id: string
  title: string
  num: number
}

export const cartTabs = (
  { cart_num: counts = {}, self_state, express_state }: Cart,
  isCommunity: boolean,
) => {
  const { inStore, pickUp, parcel, courier } = CART_TABS
  const shown = (tab: typeof inStore, place: number, isOffered = true): CartTab[] => {
    const num = toNumber(counts[place])
    return num > 0 && isOffered ? [{ ...tab, num }] : []
  }
  return [
    ...shown(inStore, 0, !isCommunity),
    ...shown(pickUp, 1, !isCommunity && isSame(self_state, 1)),
    ...shown(parcel, 2, !isCommunity && isSame(express_state, 10)),
    ...shown(courier, 3),
  ]
}

export const rowKey = ({ goods_id, goods_sku_id = '' }: CartRow) => `${goods_id}_${goods_sku_id}`

export const rowsOf = (groups: CartGroup[]) => groups.flatMap(({ goods_list: rows }) => rows)

export const checkedRows = (groups: CartGroup[]) => rowsOf(groups).filter(({ checked }) => checked)

/** 0 for a variant that is no longer sold. */
export const stockOf = ({ goods_sku: sku }: CartRow) => toNumber(sku?.stock_num)

/** Also a variant that its merchant has taken away. */
export const isOut = ({ goods_sku: sku, spec_type: type }: CartRow) =>
  sku ? isSoldOut(sku.stock_num) : isSame(type, 20)

/** Chooses all, or none when all were chosen. */
export const toggleAll = (rows: CartRow[]) => {
  const isChosen = !rows.every(({ checked }) => checked)
  for (const row of rows) row.checked = isChosen
}

export const totalOf = (rows: CartRow[]) =>
  fromCents(rows.reduce((sum, { total_price: price }) => sum + toCents(price), 0))

export const changedRow = (row: CartRow, count: number): Partial<CartRow> => ({
  total_num: count,
  total_price: fromCents(toCents(row.goods_price) * count),
})

/** Also in a community's cart a courier's goods go to an address; the leader hands out the rest. */
const kindOfTab = (tab: string, isCommunity: boolean) => {
  if (tab === CART_TABS.courier.id) return KINDS.online
  if (isCommunity) return KINDS.community
  return tab === CART_TABS.parcel.id ? KINDS.online : KINDS.inStore
}

export const purchaseOf = (rows: CartRow[], tab: string, isCommunity: boolean) =>
  cartPurchase({
    kind: kindOfTab(tab, isCommunity),
    rows: rows.map(rowKey),
    hasParcel: tab === CART_TABS.parcel.id,
    hasPickUp: tab === CART_TABS.pickUp.id,
    isCourier: tab === CART_TABS.courier.id,
    membership: rows.some((row) => isSame(row.is_member_price, 1)) ? 'member_goods' : undefined,
  })
