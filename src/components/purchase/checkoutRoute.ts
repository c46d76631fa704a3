import { urlEncode } from '@/common/navigation'
import { textInRoute } from '@/platform/routes'
import type { Numeric } from '@/common/records'
import { safeDecode } from '@/common/util'
import { isOn, isSame, listOf, readJson, toNumber } from '@/common/values'
import type { GoodsDetail } from '@/components/goods/goods'
import { kindOf, type GoodsKind } from '@/components/goods/kinds'
import { readType, writeType, type PurchaseType } from '@/components/order/types'
import type { PageLink, PageRoute } from '@/config/pageTable'
import type { LoadOptions } from '@/platform/routes'

/**
 * What a checkout is opened for. It stands in the page's address, which only this file writes and reads: a new fact has its
 * member here, and its key in `keysOf` and `readPurchase`. Links that people have kept must go on working.
 */
export type Purchase = GoodsPurchase | CartPurchase

export const CHECKOUT = 'pages/subPages/flow/checkout' satisfies PageRoute

interface Terms {
  kind: GoodsKind
  orderType?: PurchaseType
  /** Goods at a member price, or the membership itself. */
  membership?: 'member_goods' | 'buy_member'
  hasParcel: boolean
  hasPickUp: boolean
  /** A courier brings it in any case, whatever the back end says of its city. */
  isCourier: boolean
}

/** One goods item. */
export interface GoodsPurchase extends Terms {
  isCart: false
  goodsId: Numeric
  skuId?: Numeric
  merchantId?: Numeric
  /**
   * As chosen on the page before. The checkout begins with one piece all the same, unless it is a prize or there is a
   * `startCount`.
   */
  count?: number
  startCount?: number
  /** A courier may bring it. */
  hasCourier: boolean
  /** Of its packages people buy one kind, or several together. */
  packages?: 'one' | 'several'
  /** Day and store are chosen before it is bought, or after. */
  appointment?: 'before' | 'after'
  /** Booked for nights, which the page below knows. */
  isStay: boolean
  /** Where it is used. */
  store?: { id: Numeric; name: string }
  /** The price depends on the count, which can't be changed in the checkout. */
  isTiered: boolean
  /** The activity of a group, or a bargain. */
  groupId?: Numeric
  /** The group that the buyer joins. */
  joinedGroupId?: Numeric
  flashSaleId?: Numeric
  freeBillId?: Numeric
}

/** Rows of a cart, which the back end keeps. */
export interface CartPurchase extends Terms {
  isCart: true
  /** Goods and variant of each, as "5_11_21". */
  rows: string[]
  /** For the cart of a store that delivers, or of a table; the ordinary cart has none. */
  place?: { type: 'store_wm' | 'store_scan'; storeId?: Numeric; tableId?: Numeric }
  /** Neighbours buy together. */
  isCommunity: boolean
}

// --- What it is made of ---------------------------------------------------------------------------------------

/** What a goods record says of how it is bought. Activities know only a part of it. */
export type GoodsTerms = Partial<
  Pick<
    GoodsDetail,
    | 'goods_id'
    | 'transport_type'
    | 'bus_id'
    | 'is_pre_shopping'
    | 'is_reservation'
    | 'is_meal'
    | 'meal_together_buy'
    | 'isexpress'
    | 'iszt'
    | 'run_errands'
    | 'is_member_price'
    | 'step_price'
  >
>

const textOf = (value: unknown) => (value ? String(value) : undefined)

/** Nothing if no appointment is needed, or if the record doesn't say when it is made. */
const appointmentOf = (isNeeded: unknown, when: unknown): GoodsPurchase['appointment'] => {
  if (!isSame(isNeeded, 1)) return undefined
  return isSame(when, 1) ? 'before' : isSame(when, 2) ? 'after' : undefined
}

const packagesOf = (hasSome: unknown, combines: unknown): GoodsPurchase['packages'] => {
  if (!isSame(hasSome, 1)) return undefined
  return isSame(combines, 1) ? 'several' : 'one'
}

const MEMBER_PRICED: PurchaseType[] = ['ordinary', 'freeBill']

const isMemberGoods = (goods: GoodsTerms, orderType: PurchaseType = 'ordinary') =>
  isSame(goods.is_member_price, 1) && MEMBER_PRICED.includes(orderType)

/** `choice` adds what the goods record can't know. */
export const goodsPurchase = (goods: GoodsTerms, choice: Partial<GoodsPurchase> = {}): GoodsPurchase => ({
  isCart: false,
  kind: kindOf(goods),
  orderType: 'ordinary',
  goodsId: goods.goods_id ?? '',
  merchantId: goods.bus_id,
  hasParcel: isSame(goods.isexpress, 1),
  hasPickUp: isSame(goods.iszt, 1),
  hasCourier: isSame(goods.run_errands, 1),
  isCourier: false,
  packages: packagesOf(goods.is_meal, goods.meal_together_buy),
  appointment: appointmentOf(goods.is_reservation, goods.is_pre_shopping),
  isStay: false,
  isTiered: Boolean(goods.step_price?.length),
  membership: isMemberGoods(goods, choice.orderType) ? 'member_goods' : undefined,
  ...choice,
})

/** Once its campaign is over. */
export const withoutFreeBill = (purchase: GoodsPurchase): GoodsPurchase => ({
  ...purchase,
  freeBillId: undefined,
  orderType: purchase.flashSaleId ? 'flashSale' : purchase.groupId ? 'group' : 'ordinary',
})

export const cartPurchase = (
  cart: Pick<CartPurchase, 'kind' | 'rows'> & Partial<CartPurchase>,
): CartPurchase => ({
  isCart: true,
  orderType: 'ordinary',
  hasParcel: false,
  hasPickUp: false,
  isCourier: false,
  isCommunity: false,
  ...cart,
})

/** The table that a purchase is for; empty for all others. */
export const tableOf = (purchase: Purchase): Numeric =>
  purchase.isCart && purchase.place?.type === 'store_scan' ? (purchase.place.tableId ?? '') : ''

// --- Its address ----------------------------------------------------------------------------------------------

const flag = (isSet: boolean) => (isSet ? 1 : '')

const cartKeys = ({ kind, rows, place, ...cart }: CartPurchase) => ({
  transport_type: kind.type,
  cart_indexes: place?.type === 'store_scan' ? rows.join(',') : JSON.stringify(rows),
  isCart: 1,
  is_express: flag(cart.hasParcel),
  is_zt: flag(cart.hasPickUp),
  order_type: writeType(cart.orderType),
  is_city: flag(cart.isCourier),
  goods_type: cart.membership,
  store_id: place?.storeId,
  matter_id: place?.tableId,
  cart_type: place?.type,
  cgp: flag(cart.isCommunity),
})

const goodsKeys = ({ kind, packages, appointment, store, ...goods }: GoodsPurchase) => ({
  order_type: writeType(goods.orderType),
  goods_id: goods.goodsId,
  goods_num: goods.count,
  goods_sku_id: goods.skuId,
  transport_type: kind.type,
  isPreShopping: appointment && (appointment === 'before' ? 1 : 2),
  is_reservation: appointment && 1,
  bus_id: goods.merchantId,
  is_meal: packages && 1,
  meal_together_buy: packages && (packages === 'several' ? 1 : 2),
  is_express: flag(goods.hasParcel),
  is_zt: flag(goods.hasPickUp),
  is_city: flag(goods.isCourier),
  run_errands: flag(goods.hasCourier),
  activityId: goods.flashSaleId,
  goods_type: goods.membership,
  paychannel: goods.membership === 'buy_member' && 'member_goods',
  group_id: goods.groupId,
  groups_group_id: goods.joinedGroupId,
  isTieredPriceGoods: flag(goods.isTiered),
  free_id: goods.freeBillId,
  is_reservation_many: flag(goods.isStay),
  order_total_num: goods.startCount,
  storeId: store?.id,
  storeBus: store && textInRoute(store.name),
})

/** In the order in which they stand in the address. Empty ones are left out there. */
const keysOf = (purchase: Purchase): Record<string, unknown> =>
  purchase.isCart ? cartKeys(purchase) : goodsKeys(purchase)

export const checkoutRoute = (purchase: Purchase): PageLink => `${CHECKOUT}?${urlEncode(keysOf(purchase))}`

const MEMBERSHIPS = ['member_goods', 'buy_member'] as const
const STORE_CARTS = ['store_wm', 'store_scan'] as const

const readTerms = (query: LoadOptions): Terms => ({
  kind: kindOf(query),
  orderType: readType(query),
  membership: MEMBERSHIPS.find((name) => name === query.goods_type),
  hasParcel: query.is_express === '1',
  hasPickUp: query.is_zt === '1',
  isCourier: query.is_city === '1',
})

const readRows = (text = '') => {
  const rows = readJson(text)
  return Array.isArray(rows) ? listOf(rows).map(String) : text.split(',')
}

const readCart = (query: LoadOptions): CartPurchase => {
  const type = STORE_CARTS.find((name) => name === query.cart_type)
  return {
    ...readTerms(query),
    isCart: true,
    rows: readRows(query.cart_indexes),
    place: type && { type, storeId: textOf(query.store_id), tableId: textOf(query.matter_id) },
    isCommunity: query.cgp === '1',
  }
}

/** What the options of the checkout page say. */
export const readPurchase = (query: LoadOptions): Purchase => {
  if (query.isCart === '1') return readCart(query)
  return {
    ...readTerms(query),
    isCart: false,
    goodsId: query.goods_id ?? '',
    skuId: textOf(query.goods_sku_id),
    merchantId: textOf(query.bus_id),
    count: toNumber(query.goods_num) || undefined,
    startCount: toNumber(query.order_total_num) || undefined,
    hasCourier: isOn(query.run_errands),
    packages: packagesOf(query.is_meal, query.meal_together_buy),
    appointment: appointmentOf(query.is_reservation, query.isPreShopping),
    isStay: toNumber(query.is_reservation_many) > 0,
    store: query.storeId ? { id: query.storeId, name: safeDecode(query.storeBus ?? '') } : undefined,
    isTiered: toNumber(query.isTieredPriceGoods) > 0,
    groupId: textOf(query.group_id),
    joinedGroupId: textOf(query.groups_group_id),
    flashSaleId: textOf(query.activityId),
    freeBillId: textOf(query.free_id),
  }
}

// --- On other pages' addresses --------------------------------------------------------------------------------

/** The recharge page carries these in its address, empty ones too, and leads back to the checkout with them. */
const CARRIED = [
  'order_type',
  'goods_id',
  'goods_num',
  'goods_sku_id',
  'transport_type',
  'is_express',
  'is_zt',
  'run_errands',
  'bus_id',
  'isTieredPriceGoods',
  'activityId',
  'goods_type',
  'group_id',
]

/** Empty where these keys can't describe the purchase. */
export const carriedKeys = (purchase: Purchase) => {
  if (purchase.isCart || purchase.packages || purchase.appointment || purchase.isStay) return ''
  if (purchase.joinedGroupId || purchase.freeBillId) return ''
  const keys = keysOf(purchase)
  return CARRIED.map((key) => `${key}=${keys[key] || ''}`).join('&')
}

export const keepCarried = (query: LoadOptions) =>
  CARRIED.filter((key) => key in query)
    .map((key) => `${key}=${query[key]}`)
    .join('&')
