import { app } from '@/common/app'
import type { Numeric } from '@/common/records'
import { listOf } from '@/common/values'
import type { ContactRecord } from '@/components/contact/WithdrawalContact.vue'

/** What the back end has verified of the user, or has on record. */
export interface RealName {
  real_name?: string
  real_idcard?: string
  real_bank_card?: string
  bank_card_id?: Numeric
}

export const fetchRealName = async () =>
  (await app._getP<{ user?: RealName | null } | null>('user.index/verifyRealInfo')).data?.user ?? {}

export interface Bank {
  id: Numeric
}

export const fetchBanks = async () =>
  listOf((await app._getP<Bank[] | null>('user.dealer.Bank/getBankList')).data)

export const fetchWithdrawSetting = async () =>
  (await app._getP<{ kf?: ContactRecord | null } | null>('user.dealer.Withdraw/getSetInfo')).data ?? {}

export const verifyRealName = (form: RealName) => app._postP('user.index/verifyReal', { ...form })
