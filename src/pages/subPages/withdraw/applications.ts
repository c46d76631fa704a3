import { fromCents, toCents } from '@/common/money'
import { isSame } from '@/common/values'
import type { RadioRow } from '@/components/template/RadioGroupList.vue'
import type { Application } from './apply/api'

/** Where earnings can go. */
export const METHODS: RadioRow[] = [
  { id: '10', title: '微信零钱', thumb: 'static/images/checkout/weixin.png' },
  { id: '20', title: '支付宝', thumb: 'static/images/checkout/zhifubao.png' },
  { id: '30', title: '银行卡', thumb: 'static/images/checkout/yue.png' },
]
const [WECHAT, ALIPAY, CARD] = METHODS

const [UNDER_REVIEW, APPROVED, REFUSED, PAID] = [10, 20, 30, 40] as const

export const STATUS_TABS = [
  { id: 0, title: '全部' },
  { id: UNDER_REVIEW, title: '审核中' },
  { id: APPROVED, title: '审核通过' },
  { id: PAID, title: '已打款' },
  { id: REFUSED, title: '驳回' },
]

const STATES: Record<string, string> = {
  [UNDER_REVIEW]: '审核中',
  [APPROVED]: '审核通过',
  [REFUSED]: '申请驳回',
}

const arrivalOf = (status: Application['apply_status']) => {
  if (isSame(status, REFUSED)) return ''
  return isSame(status, UNDER_REVIEW) || isSame(status, APPROVED) ? '预计到账' : '实际到账'
}

/** An application as a list shows it: what is left after the fee. */
export const rowOf = ({ pay_type, money, commission, apply_status: status, create_time }: Application) => ({
  thumb: (METHODS.find(({ id }) => isSame(id, pay_type)) ?? CARD).thumb,
  amount: fromCents(toCents(money) - toCents(commission)),
  fee: toCents(commission) ? String(commission) : '',
  arrival: arrivalOf(status),
  state: STATES[String(status)] ?? '已打款',
  time: create_time ?? '',
})

export const accountOf = ({ pay_type, bank_card, alipay_account }: Application) => {
  if (isSame(pay_type, WECHAT.id)) return { channel: '微信', account: '' }
  const channel = isSame(pay_type, ALIPAY.id) ? '支付宝' : '银行卡'
  return { channel, account: bank_card || alipay_account || '' }
}
