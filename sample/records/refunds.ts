import type { RefundDetail } from '../../src/pages/subPages/order/refund/api.ts'
import { kindOf } from '../../src/components/goods/kinds.ts'
import { DAY, now, startOf } from '../clock.ts'
import type { Shop } from '../shop.ts'
import { themeMemory } from '../theme.ts'
import { DAYS_TO_RETURN, isSent, type Code, type Order, type OrderLine } from './orders.ts'

/** Somebody wants his money back, or other goods. */
export interface KeptRefund extends RefundDetail {
  order_refund_id: number
  user_id: number
  /** What it was asked for. */
  order_id?: number
  line?: OrderLine
  codes?: Code[]
  /** Unix seconds. */
  asked?: number
  sentBack?: number
}

/** The newest first. */
export const refunds = themeMemory(() => [] as KeptRefund[])

/** Only money; the other kinds bring the goods back first. */
export const ONLY_MONEY = 30

/** The money is there. */
export const endRefund = (refund: KeptRefund) => {
  refund.is_agree = 10
  if (refund.type !== ONLY_MONEY) refund.status = 3
}

const isOpen = ({ status, type, is_agree: decision }: KeptRefund) =>
  status === 1 && decision !== 20 && !(type === ONLY_MONEY && decision === 10)

/** What somebody still asks for may have gone back in another way: with the whole order, or because its day is over. */
export const endOvertaken = (shop: Shop, { order_id, closed }: Order) => {
  for (const refund of refunds(shop).filter((one) => one.order_id === order_id && isOpen(one))) {
    const { codes = [] } = refund
    const isBack = codes.length > 0 && codes.every(({ check_status: state }) => state === 2)
    if (closed || isBack) endRefund(refund)
  }
}

/** Why none of it can go back any more. */
export const refundFault = (order: Order, line: OrderLine) => {
  const { after_sales, refund } = line
  const { received, table, booked } = order
  if (after_sales === 10 || table) return '该商品不支持退款'
  // No guest shows a code: the hotel keeps his room from the first night on.
  if (kindOf(line).isStay && booked && now() >= startOf(booked.from) + DAY) return '已过入住日期，不能退款'
  // Its buyer would keep both the parcel and the money.
  if (isSent(order) && order.shipped && !received) return '商品正在途中，收货后才能申请售后'
  const isLate = received && (!isSent(order) || now() > received + DAYS_TO_RETURN * DAY)
  // Whoever has asked in time may ask again.
  return isLate && !refund ? '已超过售后期限' : ''
}

const WAYS_BACK: Record<string, string> = { wechat: '微信零钱', alipay: '支付宝', balance: '账户余额' }

/** Where the money of a purchase arrives. */
export const wayBack = ({ pay_type }: Order) => WAYS_BACK[pay_type] ?? '原支付方式'
