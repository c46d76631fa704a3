import type { Numeric } from '@/common/records'
import { isSame } from '@/common/values'
import type { LoadOptions } from '@/platform/routes'
import type { Address, OrderPreview, PickUpStore, ShopOrder } from '../api'

/** How an order reaches its buyer; "" when it has no delivery. */
export type DeliveryKind = 'express' | 'self' | 'city' | ''

export interface Delivery {
  id: Exclude<DeliveryKind, ''>
  title: string
  /** What the order calls it. */
  value: number
}

const EXPRESS: Delivery = { id: 'express', title: '快递配送', value: 1 }
const SELF: Delivery = { id: 'self', title: '上门自提', value: 2 }
const CITY: Delivery = { id: 'city', title: '同城配送', value: 6 }

export const deliveryValue = (kind: DeliveryKind) =>
  [EXPRESS, SELF, CITY].find(({ id }) => id === kind)?.value

const BOOKINGS = ['60', '80', '90', '110']

/** Tickets, hotels, scenic spots and routes: used on a day, by named people. */
export const isBooking = (query: LoadOptions) => BOOKINGS.includes(query.transport_type)

export const isSent = (kind: DeliveryKind) => kind === 'express' || kind === 'city'

/** Used where they are sold. */
const NOT_SENT = ['10', '30', '50', '100']

export const deliveryAtStart = (query: LoadOptions): DeliveryKind => {
  const type = query.transport_type
  if (type === '40') return ''
  if (NOT_SENT.includes(type)) return 'self'
  if (query.is_city === '1') return 'city'
  if (query.is_express === '1') return 'express'
  return type === '70' || isBooking(query) ? '' : 'self'
}

type DeliveryStates = Pick<OrderPreview, 'express_state' | 'self_state' | 'city_delivery_state'>

export const offeredDeliveries = (query: LoadOptions, states: DeliveryStates): Delivery[] => {
  if (query.transport_type !== '20') return []
  const isOn = (state: Numeric | undefined, on: string) => isSame(state ?? on, on)
  const hasCity = query.run_errands === '1' && isOn(states.city_delivery_state, '1')
  return [
    ...(query.is_express === '1' && isOn(states.express_state, '10') ? [EXPRESS] : []),
    ...(query.is_zt === '1' && isOn(states.self_state, '1') ? [SELF] : []),
    ...(hasCity || query.is_city === '1' ? [CITY] : []),
  ]
}

export interface Receipt {
  /** Where the order is sent to, when it is sent. */
  address?: Address | null
  isMissing: boolean
}

const NOT_RECEIVED = ['30', '50', '80', '90', '100', '110']

/** Whose name and number an order carries: of its ticket holders, of its address, or what the buyer types. */
export const contactOf = (query: LoadOptions, kind: DeliveryKind) => {
  if (isBooking(query)) return 'holders'
  return isSent(kind) ? 'address' : 'typed'
}

/** What an order is received with: an address, a store, a store for every shop, or nothing. */
export const receiptOf = (
  query: LoadOptions,
  kind: DeliveryKind,
  { address, store, shops }: { address?: Address | null; store?: PickUpStore | null; shops: ShopOrder[] },
): Receipt => {
  const type = query.transport_type
  const isSentBooking = isBooking(query) && kind === 'express'
  const isUsedInStore = type === '10' && query.is_zt !== '1'
  if (!isSentBooking && (isUsedInStore || NOT_RECEIVED.includes(type))) return { isMissing: false }
  if (isSent(kind)) return { address, isMissing: !address }
  if (query.isCart === '1') {
    return { isMissing: query.is_zt === '1' && shops.some((shop) => !shop.store) }
  }
  return { isMissing: type !== '10' && !store }
}
