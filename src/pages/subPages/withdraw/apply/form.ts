import { toCents } from '@/common/money'
import { isAsProposed } from '@/common/phoneRules'
import type { Numeric } from '@/common/records'
import type { Bank, WithdrawalSetting } from './api'

export const emptyForm = () => ({
  tx_money: '',
  bank_account: '',
  id_card: '',
  bank_card: '',
  alipay_name: '',
  alipay_account: '',
})

export type WithdrawalForm = ReturnType<typeof emptyForm>

interface Choice {
  /** "10" WeChat, "20" Alipay, "30" a bank card. */
  method: string
  bank?: Bank
  /** The card that the form has proposed. */
  recorded?: Numeric
}

type Limits = Pick<WithdrawalSetting, 'money' | 'min_money'>

const isWithin = (amount: string, { money, min_money }: Limits) =>
  /^(\d+\.?\d*|\.\d+)$/.test(amount) &&
  toCents(amount) >= toCents(min_money) &&
  toCents(amount) <= toCents(money)

/** What is wrong with an application; nothing when it can be sent. */
export const faultOf = (form: WithdrawalForm, { method, bank, recorded }: Choice, limits: Limits) => {
  if (!form.tx_money) return '请输入提现金额'
  if (!isWithin(form.tx_money, limits))
    return `请检查输入金额是否小于最少提现金额${limits.min_money ?? ''}元或输入金额大于可提现金额`
  if (!toCents(form.tx_money)) return '请输入提现金额'
  if (!method) return '请选择提现方式'
  if (method === '30') {
    if (!form.id_card) return '请输入身份证'
    if (!form.bank_account) return '请输入开户姓名'
    if (!bank) return '请输入开户行姓名'
    if (!form.bank_card) return '请输入银行卡号'
    if (!/^\d+$/.test(form.bank_card) && !isAsProposed(form.bank_card, recorded))
      return '请重新输入完整的卡号'
  }
  if (method === '20') {
    if (!form.alipay_name) return '请输入真实姓名'
    if (!form.alipay_account) return '请输入支付宝账号'
  }
  return undefined
}

/** Only what the method needs goes out. */
export const formToSend = (form: WithdrawalForm, { method, bank }: Choice): Record<string, string> => {
  const { tx_money: money, bank_account, id_card, bank_card, alipay_name, alipay_account } = form
  const bank_name = String((bank?.id as Numeric) ?? '')
  return {
    pay_type: method,
    money,
    ...(method === '30' && { bank_account, id_card, bank_name, bank_card }),
    ...(method === '20' && { alipay_name, alipay_account }),
  }
}
