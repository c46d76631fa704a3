import { app } from '@/common/app'
import type { Numeric, PageOf, State } from '@/common/records'
import { expectRecord, listOf, withLists } from '@/common/values'
import type { ContactRecord } from '@/components/contact/WithdrawalContact.vue'
import type { AccountName } from '../applications'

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
  name?: string
}

export const fetchBanks = async (bus_id?: string) =>
  listOf((await app._getP<Bank[] | null>('user.dealer.Bank/getBankList', { bus_id })).data)

/** What may be withdrawn and how, with the account that was used last. */
export interface WithdrawalSetting {
  /** Choices of the operator. */
  pay_type?: unknown
  money?: Numeric
  /** Least amount of one withdrawal. */
  min_money?: Numeric
  /** Fee in percent. */
  commission?: Numeric
  id_card?: string
  real_name?: string
  real_bank_card?: string
  bank_card_id?: Numeric
  kf?: ContactRecord | null
}

/** Whose earnings: the commissions of a distributor, or what free bills brought the person or one of his merchants. */
export interface Earnings {
  type?: string
  bus_id?: string
}

const SETTING = 'user.dealer.Withdraw/getSetInfo'
const FREE_SETTING = 'dealerfree.Dealerfree/getDealerFreeInfo'

export const fetchWithdrawSetting = async ({ type, bus_id }: Earnings = {}) => {
  const route = type === 'free' ? FREE_SETTING : SETTING
  const { data } = await app._getP<WithdrawalSetting | null>(route, { bus_id })
  return withLists(data ?? {}, 'kf.kf_qr')
}

export const applyForWithdrawal = (form: Record<string, string>, bus_id?: string) =>
  app._getP<Numeric | null>('user.dealer.Withdraw/applyCashWithdrawal', { ...form, bus_id })

/** An application as the operator reviews it. */
export interface Application extends Partial<Record<AccountName, string>> {
  /** The `id` of one of `METHODS`. */
  pay_type?: Numeric
  money?: Numeric
  /** The fee. */
  commission?: Numeric
  apply_status?: State<10 | 20 | 30 | 40>
  create_time?: string
}

interface Applications {
  /** May be withdrawn now. */
  money?: Numeric
  withdrawals?: Numeric
  list?: PageOf<Application>
}

export const fetchApplications = async (query: {
  apply_status: Numeric
  page: number
  list_rows?: number
  /** For what its free bills have earned; otherwise a distributor's own commissions. */
  bus_id?: string
}) => {
  const { data } = await app._getP<Applications | null>('user.dealer.Withdraw/withdrawDetail', query)
  const { list, ...totals } = withLists(expectRecord(data), 'list.data')
  return { data: [], last_page: query.page, ...list, ...totals }
}

export const fetchApplication = async (id: string) =>
  expectRecord((await app._getP<Application | null>('user.dealer.Withdraw/applySuccess', { id })).data)

export const verifyRealName = (form: RealName) => app._postP('user.index/verifyReal', { ...form })
