import { toCents } from '@/common/money'
import type { CityOrder } from './api'

/** What a store delivers, and to whom: the next step doesn't say it. */
export const deliveryFacts = (order: CityOrder) => {
  const { app_state_text: state, end_address: place, end_username: name, end_phone: phone, goods } = order
  const { goods_name: title, total_num: count } = goods?.[0] ?? {}
  return [[state, place, name, phone, title, order.goods_attr, count].join(), toCents(order.pay_price)]
}
