import type { RefundDetail } from '../../src/pages/subPages/order/refund/api.ts'
import type { Shop } from '../shop.ts'
import { themeMemory } from '../theme.ts'
import type { Code, Order, OrderLine } from './orders.ts'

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

export const openRefunds = (shop: Shop, { order_id }: Order) =>
  refunds(shop).filter(
    ({ order_id: id, status, type, is_agree: decision }) =>
      id === order_id && status === 1 && decision !== 20 && !(type === ONLY_MONEY && decision === 10),
  )

const WAYS_BACK: Record<string, string> = { wechat: '微信零钱', alipay: '支付宝', balance: '账户余额' }

/** Where the money of a purchase arrives. */
export const wayBack = ({ pay_type }: Order) => WAYS_BACK[pay_type] ?? '原支付方式'
