import { fromCents, toCents } from '@/common/money'
import { isSame } from '@/common/values'
import type { RadioRow } from '@/components/template/RadioGroupList.vue'
import type { Application } from './apply/api'

/** A part of the account, by its name in the request and in the application's record. */
interface AccountField<Name> {
  name: Name
  label: string
  placeholder: string
  /** Told while it is missing; by default the placeholder is. */
  fault?: string
  /** Other than a text: `AccountFields` has an input for it, and `apply/form.ts` checks what is typed. */
  control?: 'idNumber' | 'bank' | 'digits'
  autocomplete?: string
}

interface Target<Name> extends RadioRow {
  /** Its name once the application is sent. */
  channel: string
  /** What the operator has to know to send the money there, the number of the account last. */
  account: AccountField<Name>[]
}

const table = <Name extends string>(targets: Target<Name>[]) => targets

/** Where earnings can go. The form, its checks and the lists follow from this table. */
export const METHODS = table([
  {
    id: '10',
    title: '微信零钱',
    thumb: 'static/images/checkout/weixin.png',
    channel: '微信',
    // The back end knows the person's own.
    account: [],
  },
  {
    id: '20',
    title: '支付宝',
    thumb: 'static/images/checkout/zhifubao.png',
    channel: '支付宝',
    account: [
      {
        name: 'alipay_name',
        label: '真实姓名',
        placeholder: '请输入姓名',
        fault: '请输入真实姓名',
        autocomplete: 'name',
      },
      {
        name: 'alipay_account',
        label: '支付宝号',
        placeholder: '请输入支付宝账号',
      },
    ],
  },
  {
    id: '30',
    title: '银行卡',
    thumb: 'static/images/checkout/yue.png',
    channel: '银行卡',
    account: [
      {
        name: 'bank_account',
        label: '开户姓名',
        placeholder: '请输入姓名',
        fault: '请输入开户姓名',
        autocomplete: 'name',
      },
      {
        name: 'id_card',
        label: '身份证号',
        placeholder: '请输入身份证',
        control: 'idNumber',
      },
      {
        name: 'bank_name',
        label: '开户银行',
        placeholder: '请选择',
        fault: '请输入开户行姓名',
        control: 'bank',
      },
      {
        name: 'bank_card',
        label: '银行卡号',
        placeholder: '请输入银行卡号',
        control: 'digits',
      },
    ],
  },
])

export type Method = (typeof METHODS)[number]
export type AccountName = Method['account'][number]['name']

const withId = (id: unknown) => METHODS.find((method) => isSame(method.id, id))

const methodOf = ({ pay_type: id }: Application) => withId(id) ?? withId('30')!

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
export const rowOf = (application: Application) => {
  const { money, commission, apply_status: status, create_time } = application
  return {
    thumb: methodOf(application).thumb,
    amount: fromCents(toCents(money) - toCents(commission)),
    fee: toCents(commission) ? String(commission) : '',
    arrival: arrivalOf(status),
    state: STATES[String(status)] ?? '已打款',
    time: create_time ?? '',
  }
}

export const accountOf = (application: Application) => {
  const method = methodOf(application)
  const name = method.account.at(-1)?.name
  const { bank_card, alipay_account } = application
  return {
    channel: method.channel,
    account: (name && (application[name] || bank_card || alipay_account)) || '',
  }
}
