import { app } from '@/common/app'
import { untilShort } from '@/common/pagedList'
import type { ImageRecord, Numeric, PageOf } from '@/common/records'
import { withLists } from '@/common/values'
import type { OrderGoods } from '@/components/order/api'

/** What can be done with an order now; its `type` becomes the order's status. */
export interface CityAction {
  type: string
  text: string
}

export interface CityGoods extends Pick<OrderGoods, 'refund' | 'is_give'> {
  goods_id?: Numeric
  image?: ImageRecord
  goods_name?: string
  goods_attr?: string
  total_num?: Numeric
}

/** An order that a store delivers within the city. */
export interface CityOrder {
  order_id: Numeric
  create_time?: string
  app_state_text?: string
  goods?: CityGoods[]
  /** Of the whole order, where the goods don't say it themselves. */
  goods_attr?: string
  is_refund?: Numeric
  express_price?: Numeric
  pay_price?: Numeric
  end_address?: string
  end_username?: string
  end_phone?: string
  buyer_remark?: string
  refuse_reason?: string
  cdo_button?: CityAction[]
}

const ORDER_LISTS = ['goods', 'cdo_button'] as const

interface Search {
  page: number
  status: string
  bus_id: string
  /** "-1": all stores. */
  store_id: string
}

const ROWS = 100

export const fetchCityOrders = async ({ store_id, ...search }: Search, rows = ROWS) => {
  const query = { ...search, list_rows: rows, store_id: store_id === '-1' ? '' : store_id }
  const { data } = await app._getP<PageOf<CityOrder> | null>('citydelivery.Index/businessOrderList', query)
  return untilShort(withLists(data?.data, ...ORDER_LISTS), search.page, rows)
}

/** Gives the order as it is then. */
export const changeCityOrder = async (
  order_id: Numeric,
  change: { status: string; refuse_reason?: string },
) => {
  const query = { order_id, ...change }
  const { data } = await app._postP<CityOrder | null>('citydelivery.Index/businessStatus', query)
  return withLists(data, ...ORDER_LISTS)
}
