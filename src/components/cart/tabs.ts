import { kindOf } from '../goods/kinds'

/**
 * The cart's tabs, by how its goods reach people. Their ids look like kinds of goods and are none. The sample shop reads
 * this file, too: it imports nothing but the kinds, and counts the goods of each tab in this order.
 */
export const CART_TABS = {
  inStore: { id: '70', title: '门店核销' },
  pickUp: { id: '30', title: '门店自提' },
  parcel: { id: '20', title: '物流快递' },
  courier: { id: '50', title: '同城配送' },
}

interface Deliverable {
  transport_type?: unknown
  iszt?: unknown
  isexpress?: unknown
  run_errands?: unknown
}

/** The ids of the tabs that hold a goods item. */
export const tabsOf = (goods: Deliverable): string[] => {
  const { inStore, pickUp, parcel, courier } = CART_TABS
  if (kindOf(goods).sending !== 'chosen') return [inStore.id]
  const offers = [
    { ...pickUp, isOffered: goods.iszt },
    { ...parcel, isOffered: goods.isexpress },
    { ...courier, isOffered: goods.run_errands },
  ]
  return offers.filter(({ isOffered }) => Number(isOffered) === 1).map(({ id }) => id)
}
