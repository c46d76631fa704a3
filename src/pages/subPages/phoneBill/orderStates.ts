import { inkOf } from '@/common/colors'
import type { TopUpOrder } from './api'

interface StateText {
  text: string
  color?: string
}

const PAID = '20'

const GREEN = inkOf('#08d217')

const WAYS: Record<string, string> = { 1: '快充', 2: '慢充' }

const TOP_UP: Record<string, StateText> = {
  1: { text: '未充值' },
  2: { text: '充值成功', color: GREEN },
  3: { text: '充值失败' },
  4: { text: '充值中', color: inkOf('#e0b61e') },
}

const PAYMENT: Record<string, StateText> = {
  10: { text: '未支付', color: inkOf('#9c9393') },
  [PAID]: { text: '已付款', color: GREEN },
  30: { text: '已退款', color: '#353535' },
}

const NOTHING: StateText = { text: '' }

export const wayOf = ({ recharge_type: type }: TopUpOrder) => WAYS[Number(type)] ?? ''

export const topUpState = ({ recharge_status: status, pay_status: payment }: TopUpOrder) => {
  const isWaiting = Number(status) === 1 && String(payment) === PAID
  return isWaiting ? { text: '等待充值' } : (TOP_UP[Number(status)] ?? NOTHING)
}

export const paymentState = ({ pay_status: status }: TopUpOrder) => PAYMENT[Number(status)] ?? NOTHING
