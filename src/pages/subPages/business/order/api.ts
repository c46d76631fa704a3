import { app } from '@/common/app'
import type { Numeric, PageOf } from '@/common/records'
import { readOrders, type Order } from '@/components/order/api'
import type { Shipment } from './shipment'

interface Search {
  page: number
  /** How the goods reach the buyer, as in `Order`; empty for all. */
  express_type: Numeric
  /** Its numbers mean something else for each `express_type`; 0 or empty for all. */
  order_status: Numeric
  bus_id: Numeric
  /** -1: all stores. */
  store_id: Numeric
  /** Only orders of one holder of an activity card. */
  user_card_id: Numeric
}

export const fetchMerchantOrders = async (search: Search) =>
  readOrders((await app._getP<PageOf<Order> | null>('merchant.order/index', { ...search, bus_new: 1 })).data)

export const sendOrder = (order_id: Numeric, shipment: Shipment) =>
  app._postP('Order/orderSend', { order_id, ...shipment })
