import { isMobile } from '@/common/phoneRules'

export type Mode = 'login' | 'register' | 'forget'

export interface AccountForm {
  mobile: string
  verCode: string
  password: string
  againPassword: string
}

export interface Mistake {
  field: keyof AccountForm
  message: string
}

type Check = [field: Mistake['field'], passes: (form: AccountForm) => unknown, message: string]

const filled = (field: Mistake['field'], message: string): Check => [field, (form) => form[field], message]

const format: Check = ['mobile', ({ mobile }) => isMobile(mobile), '手机号格式不正确']
const repeated: Check = [
  'againPassword',
  ({ password, againPassword }) => password === againPassword,
  '两次密码输入不一致',
]
const coded = filled('verCode', '请输入短信验证码')

const CHECKS: Record<Mode, Check[]> = {
  login: [filled('mobile', '请正确填写登录信息'), filled('password', '请正确填写登录信息'), format],
  register: [format, repeated, coded],
  forget: [filled('mobile', '请输入手机号'), filled('password', '请输入密码'), repeated, coded],
}

/** Nothing if the form can be sent. */
export const findMistake = (mode: Mode, form: AccountForm): Mistake | null => {
  const failed = CHECKS[mode].find(([, passes]) => !passes(form))
  return failed ? { field: failed[0], message: failed[2] } : null
}
