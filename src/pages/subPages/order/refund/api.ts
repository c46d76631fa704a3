import { app } from '@/common/app'
import { messageOf, showError } from '@/common/messages'
import type { ImageRecord, Numeric, PageOf, State, Switch } from '@/common/records'
import { UNASKED, type SendOptions } from '@/common/requests'
import { expectRecord, isSame, pageWithLists, withLists } from '@/common/values'
import type { Delivery, Status } from '@/components/order/api'
import type { OrderGoods } from '@/components/template/ListGoodsItem.vue'

/** What can be asked for, and what it is called. */
export const REFUND_TYPES = { 10: '退货退款', 20: '换货', 30: '退款' }

export const refundTypeText = (type: Numeric | undefined) =>
  REFUND_TYPES[Number(type) as keyof typeof REFUND_TYPES] ?? REFUND_TYPES[30]

/** A write-off code of the goods. */
export interface RefundCode {
  vercode_id: Numeric
  code?: string
  pay_money?: Numeric
  /** 1: may be given back. */
  is_can_refund?: Switch
}

/** Goods of an order, as the application for an after-sale needs them. */
export interface RefundableGoods {
  goods_id?: Numeric
  goods_name?: string
  goods_attr?: string
  image?: ImageRecord[] | ImageRecord
  is_buy_and_give?: Switch
  after_sales_detail?: unknown
  total_num?: Numeric
  /** Of all pieces. */
  total_price?: Numeric
  reason?: string[]
  receipt_status?: Status<10 | 20>
  express_type?: Delivery
  order_vercode?: RefundCode[]
  is_ticket?: Switch
  /** 0: the codes can only be given back together. */
  is_refund_single?: Switch
  total_refund_money?: Numeric
}

export interface GoodsKey {
  order_id: Numeric
  order_goods_id: Numeric
}

export const fetchRefundableGoods = async (key: GoodsKey, options?: SendOptions) => {
  const { data } = await app._getP<RefundableGoods>('User.Refund/getOrderDetail', { ...key }, options)
  return withLists(expectRecord(data), 'image', 'reason', 'order_vercode')
}

export const isRefundable = ({ is_can_refund: isOpen }: RefundCode) => isSame(isOpen, 1)

/** Whether any of the codes can still be given back; where nobody says so, the application will tell. */
export const hasCodeToReturn = async (key: GoodsKey) => {
  const goods = await fetchRefundableGoods(key, UNASKED).catch(() => undefined)
  return !goods?.order_vercode?.length || goods.order_vercode.some(isRefundable)
}

export interface Application extends GoodsKey {
  type: string
  apply_desc: string
  problem_desc: string
  image_id: Numeric[]
  /** Ids joined by ",". */
  vercode_id: string
}

/** What the buyer would get back. */
export interface Quote {
  money?: Numeric
  service_charge?: Numeric
  refund_root?: string
}

export const fetchQuote = async ({ order_id, order_goods_id, vercode_id, type }: Application) =>
  (await app._postP<Quote | null>('User.Refund/receiveTips', { order_id, order_goods_id, vercode_id, type }))
    .data || {}

export const applyForRefund = (application: Application) =>
  app._postP('User.Refund/receiveApply', { ...application })

/** An application for an after-sale. */
export interface Refund {
  order_refund_id: Numeric
  type?: State<10 | 20 | 30>
  /** 1 under way, 2 refused, 3 finished, 4 cancelled, 5 closed. */
  status?: State<1 | 2 | 3 | 4 | 5>
  /** 0 not yet decided, 10 agreed, 20 refused. */
  is_agree?: State<0 | 10 | 20>
  is_user_send?: State<0 | 1>
  is_receipt?: Numeric
  /** The replacement is on its way. */
  is_bus_send?: State<0 | 1>
  /** 0 while the merchant has sent nothing back. */
  store_send_time?: Numeric
  create_time?: string
  order_goods_info?: OrderGoods
}

export const fetchRefunds = async (status: Numeric, page: number) => {
  const query = { status, page, no_login: 1 }
  const { data } = await app._getP<PageOf<Refund> | null>('User.Refund/refundList', query)
  return pageWithLists(data, 'order_goods_info.image')
}

export interface RefundDetail extends Refund {
  /** The company's name. */
  express_id?: string
  express_no?: string
  express_type?: Delivery
  code?: { code?: string }[]
  apply_desc?: string
  refund_image?: { file?: ImageRecord }[]
  receive_username?: string
  receive_mobile?: string
  receive_address?: string
}

export const fetchRefund = async (order_refund_id: Numeric) => {
  const { data } = await app._getP<RefundDetail>('User.Refund/refundDetail', { order_refund_id })
  return withLists(expectRecord(data), 'code', 'refund_image', 'order_goods_info.image')
}

export type RefundAction = 'cancelApply' | 'userReceivingGoods'

export const changeRefund = (action: RefundAction, order_refund_id: Numeric) =>
  app._postP(`User.Refund/${action}`, { order_refund_id })

export interface Waybill {
  company: string
  number: string
}

export const sendGoodsBack = async (order_refund_id: Numeric, { company, number }: Waybill) => {
  const waybill = { express_id: company, express_no: number }
  const answer = await app._postP<Numeric>('User.Refund/userDeliverGoods', { order_refund_id, ...waybill })
  if (isSame(answer.data, 1)) return answer
  showError(messageOf(answer) || '发货没有成功')
  // A refusal that the person has been told.
  return Promise.reject({ ...answer, code: 2 })
}
