import { codesOf } from '@/common/values'
import type { RadioRow } from '@/components/template/RadioGroupList.vue'

const METHODS: RadioRow[] = [
  { id: 'wechat', title: '微信支付', thumb: 'static/images/checkout/weixin.png' },
  { id: 'alipay', title: '支付宝支付', thumb: 'static/images/checkout/zhifubao.png' },
  { id: 'card', title: '银行卡', thumb: 'static/images/checkout/card.svg' },
]

/**
 * Where money can go, as the operator has ticked it; nothing where that can't be read. `account`: whose card it is, where it
 * is on record; an empty one is none.
 */
export const offeredMethods = (enabled?: unknown, account?: string) => {
  const ticked = codesOf(enabled)
  if (!ticked) return undefined
  const offered = METHODS.filter(({ id }) => ticked.includes(id) && (id !== 'card' || account !== ''))
  return offered.map((method) => (method.id === 'card' ? { ...method, label: account } : method))
}

export const NOT_READ = '暂时没有读到提现方式，请稍后再试'

/** Why none of them is offered. */
export const whyNone = (enabled: unknown) => {
  const ticked = codesOf(enabled)
  if (!ticked) return NOT_READ
  return ticked.includes('card') ? '仅支持提现到银行卡，暂无可用的银行卡' : '暂未设置支付方式'
}

/** The way that the money is to take. New figures never choose another one for the person. */
export class MethodChoice {
  offered: RadioRow[] = []
  chosen = ''
  private hasOffered = false

  offer(methods?: RadioRow[]) {
    if (!methods) return
    if (!this.hasOffered) this.chosen = methods[0]?.id ?? ''
    else if (!methods.some(({ id }) => id === this.chosen)) this.chosen = ''
    this.hasOffered ||= methods.length > 0
    this.offered = methods
  }
}
