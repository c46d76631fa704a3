import { removePoint } from '@/common/util'
import { isSame, toNumber, wholeText } from '@/common/values'
import {
  checkedIds,
  labelsOf,
  optionsOf,
  picturesOf,
  spanOf,
  type FormField,
} from '@/components/page/form/fields'
import type { Order, OrderGoods } from '@/components/order/api'
import type { Line } from '@/components/content/LineList.vue'
import { kindOf } from '@/components/goods/kinds'
import { isPaid, payMethod } from '@/components/order/states'

export interface FactWords {
  points: string
  balance: string
}

/** What else is known of an order. Its times are texts by now. */
export const factLines = (order: Order, { points, balance }: FactWords): Line[] => {
  const [first]: Partial<OrderGoods>[] = order.goods
  const { name = '', mobile = '', goods } = first ?? {}
  const { isTicket } = kindOf(goods)
  const day = isTicket && isSame(goods?.is_calendar_price, 1) ? order.ticket?.travel_date : ''
  const isStay = isSame(order.industy_type, 3)
  const gain = toNumber(order.give_integral) > 0 && removePoint(order.give_integral ?? 0)
  // Nobody has chosen a way to pay yet.
  const isOpen = !isPaid(order) && !order.pay_type
  const line = (label: string, value: unknown, shows: unknown = value): Line[] =>
    shows ? [{ label, value: String(value ?? '') }] : []
  return [
    ...line('姓名:', name, isTicket),
    ...line('手机号:', mobile, isTicket),
    { label: '订单编号:', value: order.order_no ?? '', canCopy: true },
    ...line(`获得${points}:`, gain),
    ...line('下单时间:', order.create_time, true),
    ...line('发货时间:', order.delivery_time),
    ...line('完成时间:', order.receipt_time),
    ...line('支付方式:', payMethod(order.pay_type, balance), !isOpen && order.pay_type !== 'zero'),
    ...line('支付时间:', order.pay_time),
    ...line('订单备注:', order.buyer_remark),
    ...line('有效期:', wholeText`仅限${day}使用`),
    ...line('真实姓名:', order.real_name),
    ...line('身份证:', order.real_idcard),
    ...line('会员卡类型:', order.card_mode_remark),
    ...line(isStay ? '入住时间:' : '预约时间:', order.reserve_date),
    ...line('离店时间:', isStay && order.reserve_date_end),
  ]
}

const optionNames = (field: FormField) => {
  const ids = checkedIds(field)
  const chosen = optionsOf(field).filter(({ id }) => ids.includes(String(id)))
  return chosen.map(({ balanceone: name }) => name).join('；')
}

const regionName = ({ address }: FormField) => {
  const { province = '', city = '', region = '' } = (address ?? {}) as Record<string, string>
  return `${province}${city}${region}`
}

/** The answers of the form that came with the order. */
export const formLines = (fields: FormField[]): Line[] =>
  fields.flatMap((field): Line[] => {
    const { default: value } = field
    const type = String(field.field_type)
    const [label, endLabel] = labelsOf(field).map((name) => `${name}:`)
    if (['1', '2', '3', '7', '9'].includes(type)) return [{ label, value: String(value || '-') }]
    if (['4', '5', '6'].includes(type)) return [{ label, value: optionNames(field) || '-' }]
    if (type === '8' || type === '10') {
      const { startappointdata: from, endappointdata: to } = spanOf(field)
      return [
        { label, value: from || '-' },
        { label: endLabel, value: to || '-' },
      ]
    }
    if (type === '11') return [{ label, value: regionName(field) || '-' }]
    if (type !== '12') return [{ label, value: '' }]
    const pictures = picturesOf(field)
    return [pictures.length ? { label, value: '', pictures } : { label, value: '-' }]
  })
