import { app } from '@/common/app'
import type { Numeric } from '@/common/records'
import type { Mode } from './checks'

export interface Login {
  token: string
  user_id: Numeric
}

const ROUTES: Record<Mode, string> = {
  login: 'user/login',
  register: 'user.H5/register',
  forget: 'user.H5/findBack',
}

export const sendAccountForm = (mode: Mode, form: Record<string, unknown>) =>
  app._postP<Login>(ROUTES[mode], form)
