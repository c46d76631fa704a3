import { app } from '@/common/app'
import { beforeReading } from '@/common/matters'
import type { ImageRecord, LevelWays, Numeric, PageOf, State, Switch } from '@/common/records'
import { expectRecord, isMissing, isRecord, isSame, pageWithLists, withLists } from '@/common/values'
import { fetchDistributor, type Distributor } from '@/components/dealer/api'
import { PAYMENT_ROUTES } from '@/components/payment/api'
import type { OrderGoods } from '@/components/template/ListGoodsItem.vue'
import { APPROVED, hasApplied, MUST_BUY, MUST_JOIN } from './apply/apply'

export interface TeamLevels {
  /** The place of the last level that shows. */
  lv?: Numeric
  user_count?: Numeric
  dealer_count?: Numeric
  is_move_protect?: Switch
}

export const fetchTeamLevels = async (query: { is_refresh?: 1 } = {}) =>
  expectRecord((await app._getP<TeamLevels | null>('user.dealer.User/getDealerLv', query)).data)

export interface Centre {
  dealer: Distributor
  levels: TeamLevels
}

/**
 * Ends when both requests have. Both tell somebody who is no distributor so, and the page goes on when he has read it.
 */
export const fetchCentre = async (isRefresh: boolean): Promise<Centre> => {
  const query = isRefresh ? { is_refresh: 1 as const } : {}
  const answers = [fetchTeamLevels(query), fetchDistributor(query)] as const
  await Promise.allSettled(answers)
  const [levels, dealer] = await Promise.all(answers)
  return { dealer, levels }
}

export interface Level {
  leave_id?: Numeric
  leave?: Numeric
  leave_title?: string
}

export interface LevelList {
  data: Level[]
  /** The `leave` of the person's own level. */
  self_leave?: Numeric
}

export const fetchLevels = async () => {
  const { data } = await app._getP<LevelList | null>('user.dealer.Leave/LeaveList')
  const list = expectRecord(withLists(data, 'data'))
  return { ...list, data: list.data ?? [] }
}

export interface LevelDetail {
  leave_commission_1?: Numeric
  leave_commission_2?: Numeric
  leave_commission_3?: Numeric
  /** "10" or empty: in percent; anything else: in yuan. */
  dealer_money_type?: Numeric
  /** 1: any of the conditions will do. */
  leave_type?: Numeric
  leave_where?: LevelWays
}

export const fetchLevel = async (leave_id: Numeric) => {
  const { data } = await app._getP<LevelDetail | null>('user.dealer.Leave/Leave', { leave_id })
  return expectRecord(withLists(data, 'leave_where', 'leave_where.introduction.goods'))
}

export interface ApplicationState {
  apply_status?: State<3 | 4 | 10 | 20 | 30>
  real_name?: string
  mobile?: string
  referee_name?: string
  /** HTML. */
  license?: string
  /** The text "1": who has been approved goes on to the user centre. */
  user_diy?: unknown
  reject_reason?: string
  /** 1: new distributors are to follow the operator's account. */
  is_dealer_wechat?: Switch
  wechat_image?: string
}

/** The name of its `Matter`. */
export const APPLICATION = 'dealer application'

export const fetchApplicationState = async (referee_id: Numeric) => {
  const tell = beforeReading()
  const route = 'user.dealer.Apply/is_distributor'
  const state = expectRecord((await app._getP<ApplicationState | null>(route, { referee_id })).data)
  tell(APPLICATION, hasApplied(state))
  return state
}

/** What some operators let people buy before they apply. */
const FIRST = { goods: MUST_BUY, card: MUST_JOIN }

/**
 * For the pages that sell it: how the application stands once it no longer asks for that. Nothing as long as it does, or
 * where nobody knows. Never rejects.
 */
export const fetchNextState = async (asked: keyof typeof FIRST) => {
  const { apply_status: status } = (await fetchApplicationState('').catch(() => null)) ?? {}
  if (isMissing(status) || isSame(status, FIRST[asked])) return undefined
  return isSame(status, APPROVED) ? 'approved' : 'open'
}

export interface DealerApplication {
  real_name: string
  mobile: string
  referee_id: Numeric
  form_submit_id: Numeric
}

export const sendApplication = async (application: DealerApplication) => {
  const { data } = await app._getP<unknown>(PAYMENT_ROUTES.apply, { ...application })
  // The back end sends a number for an application that has yet to be reviewed, and nothing for one that is approved at
  // once.
  return { isApproved: isMissing(data) || (isRecord(data) && !Object.keys(data).length) }
}

/** Goods that make whoever buys them a distributor. */
export interface EntryGoods {
  goods_id: Numeric
  image?: ImageRecord[]
  goods_name?: string
  sku?: { goods_price?: Numeric }[]
}

export const fetchEntryGoods = async (page: number) => {
  const query = { status: 1, page }
  const { data } = await app._getP<PageOf<EntryGoods> | null>('user.dealer.goods/bedealerGoods', query)
  return pageWithLists(expectRecord(data), 'image', 'sku')
}

export interface CommissionOrder {
  order_id?: Numeric
  /** Above 0: commission for a membership card. */
  member_order_id?: Numeric
  order_no?: string
  avatarUrl?: string
  nickName?: string
  mobile?: string
  /** 0 not yet, 1 settled, else on its way. */
  is_settled?: Numeric
  pay_price?: Numeric
  create_time?: string
  rebate_commission?: Numeric
  /** Its second entry names the kind of income; missing for what somebody has bought himself. */
  referee?: string[]
}

export interface Assets extends PageOf<CommissionOrder> {
  settled_money?: Numeric
  notSettled_money?: Numeric
}

export const fetchAssets = async (page: number, is_settled: Numeric) => {
  const query = { is_settled, page }
  const { data } = await app._getP<Assets | null>('user.dealer.User/getMyAssets', query)
  return pageWithLists(expectRecord(data), 'referee')
}

export interface CommissionDetail {
  is_show_user?: Switch
  name?: string
  mobile?: string
  /** 1 delivered, anything else collected at a store; empty: neither. */
  express_type?: Numeric
  address?: { detail?: string }
  store?: { address?: string }
  goods?: OrderGoods
  total_pay_price?: Numeric
  rebate_commission?: Numeric
  order_no?: string
  app_state_text?: string
  /** Unix seconds. */
  pay_time?: Numeric
  settle_time?: Numeric
}

export const fetchCommission = async (dealer_id: string) => {
  const { data } = await app._getP<CommissionDetail | null>('user.dealer.Order/detail', { dealer_id })
  return expectRecord(withLists(data, 'goods.image'))
}

interface TaskFigures {
  order_num?: Numeric
  order_money?: Numeric
}

export interface TeamMember {
  id?: Numeric
  avatarUrl?: string
  nickName?: string
  /** 1, 2 or 3: a distributor too. */
  level?: Numeric
  total_order?: Numeric
  /** What he has brought. */
  rebate_money?: Numeric
  /** Whom he has invited. */
  referee_num?: Numeric
  create_time?: string
  /** What is asked of him, and what is missing of it. */
  work?: { work?: TaskFigures; have_work?: TaskFigures } | null
  work_status?: Switch
  release_time?: string
}

export interface TeamSheet extends PageOf<TeamMember> {
  total_team?: Numeric
  order_team?: Numeric
  notOrder_team?: Numeric
}

export const fetchTeam = async (query: Record<string, unknown>) => {
  const { data } = await app._getP<TeamSheet | null>('user.dealer.User/getStaffNum', query)
  return pageWithLists(expectRecord(data))
}

export interface MemberDetail extends TeamMember {
  referee?: { total_team?: Numeric }
  order?: PageOf<CommissionOrder>
}

export const fetchMember = async (id: string, page: number, is_settled: Numeric) => {
  const query = { id, page, is_settled }
  const { data } = await app._getP<MemberDetail | null>('user.dealer.User/getStaffDetail', query)
  return withLists(expectRecord(data), 'order.data', 'order.data.referee')
}

export interface Poster {
  qrcode?: string
  words?: { qrcode?: { title?: { value?: string } } }
}

export const fetchPoster = async () => {
  const { data } = await app._getP<Poster | null>('user.dealer.qrcode/poster')
  // Without its picture there is nothing to show.
  return expectRecord(data?.qrcode ? data : null)
}
