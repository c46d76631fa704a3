import { isMainlandMobile, isMobile } from '@/common/phoneRules'
import { isSame } from '@/common/values'
import type { OrderPreview } from '../api'
import { isBooking, receiptOf } from './delivery'
import { isPerson } from './holders'
import { hasAppointment, hasPackageAppointments, isPackageOrder, type Order } from './order'

/** What stands against an order, in the order in which the person is told. */

export interface RechargeField {
  txt: string
  type?: string
  tips?: string
}

export interface CheckedOrder extends Order {
  preview: OrderPreview
  /** The back end has said why this order can't be placed. */
  error: string
  needsAgreement: boolean
  rechargeFields: RechargeField[]
  appointedStore: string
  /** What to ask for where the day or the nights of a booking have not been chosen. */
  missingDay: string
}

export interface Refusal {
  message: string
  /** The person whose data is missing or wrong: their form opens, after the message where there is one. */
  holder?: number
}

const refuse = (message: string): Refusal => ({ message })

/** Everything but a community order passes these. */
export const generalRefusal = (order: CheckedOrder) => {
  const { query, kind, preview, contact, rechargeValues } = order
  const form = preview.order_form ?? {}
  const missing = order.rechargeFields.findIndex((_, index) => !rechargeValues[index])
  if (query.transport_type === '70' && missing >= 0)
    return `充值信息:${order.rechargeFields[missing].tips ?? ''}`
  if (order.error) return order.error
  if (kind && receiptOf(query, kind, order).isMissing)
    return `请选择${kind === 'self' ? '收货门店' : '收货地址'}`
  const isAsked = (field: 'user_name' | 'phone') => isSame(form[field], 1)
  const lacksContact = (isAsked('user_name') && !contact.name) || (isAsked('phone') && !contact.phone)
  if (kind === 'self' && lacksContact) return '请填写完整提货人信息'
  if (kind === 'express' && !isSame(preview.intra_region, 1)) return '当前地址不在配送范围内,请重新选择'
  if (kind === 'express' && !isSame(preview.rule_success, 1)) return '运费计算错误'
  return ''
}

const ticketRefusal = ({ cards, count, holders, goods }: CheckedOrder): Refusal | undefined => {
  if (cards.length) {
    return cards.length < count ? refuse(`还需使用${count - cards.length}张活动卡才能购买`) : undefined
  }
  for (const [place, holder] of holders.entries()) {
    if (!isPerson(holder) || !holder.name || !holder.phone) return { message: '', holder: place }
    // Nobody types here: it stands as it is recorded.
    if (!isMainlandMobile(holder.phone, holder.phone))
      return { message: '票务手机号格式不正确', holder: place }
    if (isSame(goods.id_card, 1) && !holder.credit_no) {
      const message = `请先填写票务用户信息(${place + 1}/${holders.length})的身份证号`
      return { message, holder: place }
    }
  }
}

export const findRefusal = (order: CheckedOrder): Refusal | undefined => {
  const { query, packages, appointment } = order
  if (order.needsAgreement && !order.hasAgreed) return refuse('请阅读和勾选商品不退款协议')
  if (hasPackageAppointments(query) && packages.some(({ time, storeId }) => !time || !storeId)) {
    return refuse('请选择该套餐的预约时间或者门店')
  }
  const general = query.transport_type === '40' ? '' : generalRefusal(order)
  if (general) return refuse(general)
  if (isPackageOrder(query) && !packages.length) return refuse('请选择套餐')
  if (order.missingDay) return refuse(order.missingDay)
  const ticket = isBooking(query) ? ticketRefusal(order) : undefined
  if (ticket) return ticket
  if (hasAppointment(query) && !appointment.time) return refuse('请选择预约时间')
  if (hasAppointment(query) && !order.appointedStore) return refuse('请选择预约门店')
}

/** Whoever picks the order up is called on this number. */
export const pickUpPhoneRefusal = ({ query, kind, contact, preview }: CheckedOrder) => {
  const { phone } = contact
  const isAsked = kind === 'self' && query.transport_type !== '90' && isSame(preview.order_form?.phone, 1)
  return (isAsked || phone.includes('*')) && !isMobile(phone, preview.user_info?.mobile)
    ? '手机号格式有误，请输入正确的手机号'
    : ''
}
