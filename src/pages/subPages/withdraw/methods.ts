import { listOf } from '@/common/values'
import type { RadioRow } from '@/components/template/RadioGroupList.vue'

const METHODS: RadioRow[] = [
  { id: 'wechat', title: '微信支付', thumb: 'static/images/checkout/weixin.png' },
  { id: 'alipay', title: '支付宝支付', thumb: 'static/images/checkout/zhifubao.png' },
  { id: 'card', title: '银行卡', thumb: 'static/images/checkout/card.svg' },
]

/**
 * Where money can go. The back end names the ways in a list or in one text. `account`: whose card it is, where it is on
 * record; an empty one is none.
 */
export const offeredMethods = (enabled?: string | string[] | null, account?: string) => {
  const ids = typeof enabled === 'string' ? enabled : listOf(enabled)
  return METHODS.filter(({ id }) => ids.includes(id) && (id !== 'card' || account !== '')).map((method) =>
    method.id === 'card' ? { ...method, label: account } : method,
  )
}

/** The way that the money is to take. New figures never choose another one for the person. */
export class MethodChoice {
  offered: RadioRow[] = []
  chosen = ''

  offer(methods: RadioRow[]) {
    if (!methods.length) return
    if (!this.offered.length) this.chosen = methods[0].id
    else if (!methods.some(({ id }) => id === this.chosen)) this.chosen = ''
    this.offered = methods
  }
}
