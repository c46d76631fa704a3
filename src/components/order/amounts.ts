import type { Numeric } from '@/common/records'
import { isSame, toNumber } from '@/common/values'
import type { Order } from './api'
import type { Line } from '@/components/content/LineList.vue'
import { isSet } from './states'

export interface AmountWords {
  currency: string
  points: string
  coupon: string
}

const isMore = (amount: Numeric | undefined) => toNumber(amount) > 0

/** How the amount paid came about. */
export const amountLines = (order: Order, { currency, points, coupon }: AmountWords): Line[] => {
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
