import { toCents } from '@/common/money'
import { returnState } from '@/components/order/parts'
import type { CityOrder } from './api'

/** What a store goes by and the request for the next step doesn't say: goods, price and address. */
export const deliveryFacts = (order: CityOrder) => {
  const { app_state_text: state, end_address: place, end_username: name, end_phone: phone } = order
  const rows = (order.goods ?? []).map((row) =>
    [row.goods_name, row.goods_attr, row.total_num, returnState(order, row)].join(),
  )
  return [[state, place, name, phone, order.goods_attr].join(), toCents(order.pay_price), ...rows.sort()]
}
