import { app } from '@/common/app'
import type { Numeric } from '@/common/records'
import type { Mode } from './checks'

export interface Login {
  token: string
  user_id: Numeric
}

/** What every form of the login page sends; empty values stay at home. */
export interface AccountParams {
  mobile: string
  verCode: string
  password: string
  /** The inviter. */
  referee_id?: Numeric
  /** Where the push service finds this phone. */
  clientid?: string
}

const ROUTES: Record<Mode, string> = {
  login: 'user/login',
  register: 'user.H5/register',
  forget: 'user.H5/findBack',
}

export const sendAccountForm = (mode: Mode, params: AccountParams) =>
  app._postP<Login>(ROUTES[mode], { ...params })
