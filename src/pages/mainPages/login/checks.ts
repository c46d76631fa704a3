import { isMobile } from '@/common/phoneRules'

export type Mode = 'login' | 'register' | 'forget'

export interface AccountForm {
  mobile: string
  password: string
  againPassword: string
  verCode: string
}

type Check = [passes: (form: AccountForm) => unknown, message: string]

const format: Check = [({ mobile }) => isMobile(mobile), '手机号格式不正确']
const repeated: Check = [(form) => form.password === form.againPassword, '两次密码输入不一致']
const coded: Check = [({ verCode }) => verCode, '请输入短信验证码']

const CHECKS: Record<Mode, Check[]> = {
  login: [[({ mobile, password }) => mobile && password, '请正确填写登录信息'], format],
  register: [format, repeated, coded],
  forget: [
    [({ mobile }) => mobile, '请输入手机号'],
    [({ password }) => password, '请输入密码'],
    repeated,
    coded,
  ],
}

/** What is wrong with the form first; nothing when it can be sent. */
export const findMistake = (mode: Mode, form: AccountForm) =>
  CHECKS[mode].find(([passes]) => !passes(form))?.[1] ?? ''
