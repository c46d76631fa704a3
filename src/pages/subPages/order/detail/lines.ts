import type { Numeric } from '@/common/records'
import { removePoint } from '@/common/util'
import { isSame, toNumber } from '@/common/values'
import { checkedIds, labelOf, picturesOf, spanOf, type FormField } from '@/components/page/form/fields'
import type { Order, OrderGoods } from '@/components/order/api'
import type { Line } from '@/components/order/LineList.vue'
import { isPaid, isSet } from '@/components/order/states'

export interface Words {
  currency: string
  points: string
  coupon: string
  balance: string
}

const isMore = (amount: Numeric | undefined) => toNumber(amount) > 0

/** How the amount paid came about. */
export const amountLines = (order: Order, { currency, points, coupon }: Words): Line[] => {
  const { update_price: change } = order
  const rows: [shows: unknown, label: string, sign: string, amount: Numeric | undefined][] = [
    [true, '商品金额:', '', order.total_price],
    [isSet(order.cash_coupon_fee), '代金券:', '-', order.cash_coupon_fee],
    [isMore(order.integral_rebate_money), `${points}抵扣:`, '-', order.integral_rebate_money],
    [
      isMore(order.groups_group_id) && isMore(order.commander_discount),
      '团长优惠:',
      '-',
      order.commander_discount,
    ],
    [isMore(order.member_coupon_price), '会员优惠:', '-', order.member_coupon_price],
    [order.activity_card?.length, '活动卡优惠:', '-', order.activity_coupon_price],
    [isMore(order.coupon_price), `${coupon}抵扣:`, '-', order.coupon_price],
    [isSame(order.express_type, 6), '包装费用:', '+', order.packing_fee],
    [isMore(order.express_price), '配送费用:', '+', order.express_price],
    [isSame(order.is_rebate, 1) && order.card_price, '会员卡费用:', '+', order.card_price],
    [isSet(change?.value), '后台改价:', change?.symbol ?? '', change?.value],
  ]
  const account = order.yqd_template ? [{ label: '充值账号:', value: order.yqd_template }] : []
  const amounts = rows
    .filter(([shows]) => shows)
    .map(([, label, sign, amount]) => ({ label, value: `${sign}${currency}${amount ?? ''}` }))
  return [...account, ...amounts]
}

const PAY_METHODS: Record<string, string> = { wechat: '微信', alipay: '支付宝', admin: '后台付款' }

/** What else is known of an order. Its times are texts by now. */
export const factLines = (order: Order, { points, balance }: Words): Line[] => {
  const [first]: Partial<OrderGoods>[] = order.goods
  const { name = '', mobile = '', goods } = first ?? {}
  const isTicket = isSame(goods?.transport_type, 60)
  const day = isTicket && isSame(goods?.is_calendar_price, 1) && order.ticket?.travel_date
  const isStay = isSame(order.industy_type, 3)
  const gain = isMore(order.give_integral) && removePoint(order.give_integral ?? 0)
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
    ...line('支付方式:', PAY_METHODS[order.pay_type ?? ''] ?? balance, !isOpen && order.pay_type !== 'zero'),
    ...line('支付时间:', order.pay_time),
    ...line('订单备注:', order.buyer_remark),
    ...line('有效期:', `仅限${day}使用`, day),
    ...line('真实姓名:', order.real_name),
    ...line('身份证:', order.real_idcard),
    ...line('会员卡类型:', order.card_mode_remark),
    ...line(isStay ? '入住时间:' : '预约时间:', order.reserve_date),
    ...line('离店时间:', isStay && order.reserve_date_end),
  ]
}

const optionNames = (field: FormField) => {
  const ids = checkedIds(field)
  const chosen = (field.meal ?? []).filter(({ id }) => ids.includes(String(id)))
  return chosen.map(({ balanceone: name }) => name).join('；')
}

const regionName = ({ address }: FormField) => {
  const { province = '', city = '', region = '' } = (address ?? {}) as Record<string, string>
  return `${province}${city}${region}`
}

/** The answers of the form that came with the order. */
export const formLines = (fields: FormField[]): Line[] =>
  fields.flatMap((field): Line[] => {
    const { name, default: value } = field
    const type = String(field.field_type)
    const label = `${labelOf(field)}:`
    if (['1', '2', '3', '7', '9'].includes(type)) return [{ label, value: String(value || '-') }]
    if (['4', '5', '6'].includes(type)) return [{ label, value: optionNames(field) || '-' }]
    if ((type === '8' || type === '10') && typeof name === 'object') {
      const { startappointdata: from, endappointdata: to } = spanOf(field)
      return [
        { label: `${name.startname}:`, value: from || '-' },
        { label: `${name.endname}:`, value: to || '-' },
      ]
    }
    if (type === '11') return [{ label, value: regionName(field) || '-' }]
    if (type !== '12') return [{ label, value: '' }]
    const pictures = picturesOf(field)
    return [pictures.length ? { label, value: '', pictures } : { label, value: '-' }]
  })
