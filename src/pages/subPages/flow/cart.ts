import { fromCents, toCents } from '@/common/money'
import { isSame, toNumber } from '@/common/values'
import type { Cart, CartGroup, CartRow } from '@/components/cart/api'
import { KINDS } from '@/components/goods/kinds'
import { cartPurchase } from '@/components/purchase/checkoutRoute'

/** The cart by kinds of delivery: 70 used in a store, 30 picked up, 20 sent, 50 brought by a courier. */
export interface CartTab {
  id: string
  title: string
  num: number
}

export const cartTabs = (
  { cart_num: counts = {}, self_state, express_state }: Cart,
  isCommunity: boolean,
) => {
  const tab = (id: string, title: string, place: number, isOffered = true): CartTab[] => {
    const num = toNumber(counts[place])
    return num > 0 && isOffered ? [{ id, title, num }] : []
  }
  return [
    ...tab('70', '门店核销', 0, !isCommunity),
    ...tab('30', '门店自提', 1, !isCommunity && isSame(self_state, 1)),
    ...tab('20', '物流快递', 2, !isCommunity && isSame(express_state, 10)),
    ...tab('50', '同城配送', 3),
  ]
}

/** City deliveries don't count when the cart arrives, but do when a count is changed. */
export const countOnLoad = (tabs: CartTab[]) =>
  tabs.reduce((sum, { id, num }) => sum + (id === '50' ? 0 : num), 0)

/** The tabs that hold a row. */
export const kindsOfRow = (row: CartRow) => {
  if (!isSame(row.transport_type, 20)) return ['70']
  const kinds: [string, unknown][] = [
    ['30', row.iszt],
    ['20', row.isexpress],
    ['50', row.run_errands],
  ]
  return kinds.filter(([, isOn]) => isSame(isOn, 1)).map(([kind]) => kind)
}

export const rowKey = ({ goods_id, goods_sku_id }: CartRow) => `${goods_id}_${goods_sku_id}`

export const rowsOf = (groups: CartGroup[]) => groups.flatMap(({ goods_list: rows }) => rows)

export const checkedRows = (groups: CartGroup[]) => rowsOf(groups).filter(({ checked }) => checked)

/** None is left of a variant that has gone. */
export const stockOf = ({ goods_sku: sku }: CartRow) => toNumber(sku?.stock_num)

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

/** What a courier brings comes to an address, also where neighbours buy together: their leaders hand out the rest. */
const kindOfTab = (tab: string, isCommunity: boolean) => {
  if (tab === '50') return KINDS.online
  if (isCommunity) return KINDS.community
  return tab === '20' ? KINDS.online : KINDS.inStore
}

export const purchaseOf = (rows: CartRow[], tab: string, isCommunity: boolean) =>
  cartPurchase({
    kind: kindOfTab(tab, isCommunity),
    rows: rows.map(rowKey),
    hasParcel: tab === '20',
    hasPickUp: tab === '30',
    isCourier: tab === '50',
    membership: rows.some((row) => isSame(row.is_member_price, 1)) ? 'member_goods' : undefined,
  })
