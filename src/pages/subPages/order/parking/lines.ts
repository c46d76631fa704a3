import { removePoint } from '@/common/util'
import { isOn, toNumber } from '@/common/values'
import type { Line } from '@/components/content/LineList.vue'
import { payMethod } from '@/components/order/states'
import type { ParkingOrder } from '@/components/parking/api'
import { firstCharge, isStated, momentText, priceOf, slotOf } from '@/components/parking/states'

/** The operator's words. */
export interface Words {
  currency: string
  points: string
  coupon: string
  balance: string
}

/** How the price came about; nothing where the back end doesn't say what a coupon did. */
export const priceLines = (order: ParkingOrder, { currency, points, coupon }: Words): Line[] => {
  const { total_price: total, integral_rebate_money: rebate, coupon_price: saved } = order
  if (!isStated(saved)) return []
  const minus = (label: string, amount: typeof saved): Line[] =>
    toNumber(amount) > 0 ? [{ label: `${label}抵扣:`, value: `-${currency}${amount}` }] : []
  const price = [total, firstCharge(order)].find(toNumber) ?? priceOf(order) ?? 0
  return [
    { label: '停车费用:', value: `${currency}${price}` },
    ...minus(points, rebate),
    ...minus(coupon, saved),
  ]
}

export const factLines = (order: ParkingOrder, { points, balance }: Words): Line[] => {
  const { store, area, give_integral: gain, pay_type: method } = order
  const { start, end } = slotOf(order)
  const optional = (label: string, value: unknown): Line[] =>
    isOn(value) ? [{ label, value: String(value) }] : []
  return [
    { label: '订单编号:', value: order.order_no ?? '', canCopy: Boolean(order.order_no) },
    { label: '车牌号:', value: order.number ?? '' },
    { label: '停车场:', value: [store?.name, area?.name].filter(Boolean).join(' ') },
    ...optional(`获得${points}:`, toNumber(gain) > 0 && removePoint(gain ?? 0)),
    { label: '下单时间:', value: order.create_time ?? '' },
    ...optional('预约时段:', start && `${start}~${end}`),
    ...optional('入场时间:', momentText(order.begin_time)),
    ...optional('离场时间:', momentText(order.end_time)),
    ...optional('支付时间:', momentText(order.pay_time)),
    ...optional('支付方式:', method && payMethod(method, balance)),
  ]
}
