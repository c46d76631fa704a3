import { app } from '@/common/app'
import type { Numeric } from '@/common/records'
import type { Mode } from './checks'

export interface Login {
  token: string
  user_id: Numeric
}

/** Empty values are left out. */
export interface AccountParams {
  mobile: string
  verCode: string
  password: string
  /** The inviter. */
  referee_id?: Numeric
  /** The phone's id at the push service. */
  clientid?: string
}

const ROUTES: Record<Mode, string> = {
  login: 'user/login',
  register: 'user.H5/register',
  forget: 'user.H5/findBack',
}

export const sendAccountForm = (mode: Mode, params: AccountParams) =>
  app._postP<Login>(ROUTES[mode], { ...params })
