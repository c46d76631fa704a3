import { toCents } from '@/common/money'
import { returnState } from '@/components/order/parts'
import type { CityOrder } from './api'

/** What a store goes by and the request for the next step doesn't say: goods, price, address, and what can be done now. */
export const deliveryFacts = (order: CityOrder) => {
  const { cdo_button: actions = [], end_address: place, end_username: name, end_phone: phone } = order
  const rows = (order.goods ?? []).map((row) =>
    [row.goods_name, row.goods_attr, row.total_num, returnState(order, row)].join(),
  )
  const steps = actions.map(({ type }) => type).sort()
  return [[place, name, phone, order.goods_attr].join(), toCents(order.pay_price), steps, ...rows.sort()]
}
