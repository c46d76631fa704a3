import { app } from '@/common/app'
import type { Numeric } from '@/common/records'
import { expectRecord } from '@/common/values'
import { fetchOrder, type Order, type OrderCode } from '@/components/order/api'
import { fetchParkingOrder } from '@/components/parking/api'

/** Parking has routes of its own. */
const isParking = (type: string) => type === 'parking'

export type InvoicedOrder = Pick<Order, 'order_no' | 'pay_price'> &
  Partial<Pick<Order, 'goods' | 'is_refund' | 'invoice'>> & {
    vercode?: Partial<Pick<OrderCode, 'is_refund' | 'check_status'>>[]
  }

export const fetchInvoicedOrder = (type: string, order_id: string): Promise<InvoicedOrder> =>
  isParking(type) ? fetchParkingOrder(order_id) : fetchOrder(order_id)

export interface InvoiceForm {
  type: 1
  /** 1 a person, 2 a company. */
  buyer_type: 1 | 2
  buyer: string
  duty_num: string
  content: 1
  email: string
}

/** Gives the invoice's id. */
export const applyForInvoice = async (type: string, order_id: string, form: InvoiceForm) => {
  const route = isParking(type) ? 'parking.index/invoiceApply' : 'user.order/invoiceApply'
  return (await app._postP<Numeric>(route, { ...form, order_id })).data
}

export interface Invoice {
  /** 0 or empty: not yet issued. */
  status?: Numeric
  buyer_type?: Numeric
  buyer?: string
  duty_num?: string
  content?: Numeric
  price?: Numeric
  email?: string
  /** Unix seconds. */
  create_time?: Numeric
  file_id?: Numeric
  file_path?: string
}

/** The record, or a list that begins with it. */
export const fetchInvoice = async (invoice_id: string) => {
  const { data } = await app._getP<Invoice | Invoice[]>('user.order/invoiceDetail', { invoice_id })
  return expectRecord(Array.isArray(data) ? data[0] : data)
}

/** Issues the invoice with its picture. */
export const passInvoice = (type: string, invoice_id: string, file_id: Numeric) => {
  const picture = { invoice_id, file_id, status: 1 }
  return isParking(type)
    ? app._postP('parking.merchant/invoicePass', picture)
    : app._getP('user.order/invoicePass', picture)
}
