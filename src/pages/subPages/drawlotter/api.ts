import { app } from '@/common/app'
import { needed } from '@/common/askLogin'
import { askOrLeave } from '@/common/askOrLeave'
import type { Point } from '@/common/place'
import type { ImageRecord, Numeric, PageOf, State, Switch } from '@/common/records'
import { UNASKED } from '@/common/requests'
import { expectRecord, isRecord, listOf, pageWithLists, withLists } from '@/common/values'
import type { Contact } from '@/components/contact/ContactList.vue'
import { fetchTemplateIds } from '../subscribeWxMessage/api'

/** 1 drawn, 2 running, 3 not started. */
type DrawState = State<1 | 2 | 3>

export interface LotteryPeriod {
  luck_id?: Numeric
  luck_period_id: Numeric
  period_state?: DrawState
  start_time?: Numeric
  lottery_time?: Numeric
  /** 1: shown among the past periods. */
  review_show?: Switch
}

export interface LotteryPrize {
  prize_id?: Numeric
  prize_title?: string
  cover?: ImageRecord[]
  price?: Numeric
  num?: Numeric
  /** 1: for members only. */
  is_vip?: Switch
  business_name?: string
  business_id?: Numeric
  business?: { name?: string; describe?: string; logo?: ImageRecord }
}

/** While a lottery runs only the code of this user; once it is drawn, whose code has won. */
export interface DrawCode {
  luck_code?: string
  avatarUrl?: string
  nickName?: string
}

export interface LotteryGoods {
  goods_id: Numeric
  goods?: {
    goods_name?: string
    image?: ImageRecord[]
    goods_price?: Numeric
    line_price?: Numeric
    savings_price?: Numeric
    member_price?: Numeric
  }
}

export interface JoinNote {
  avatarUrl?: string
  note?: string
}

export interface Lottery {
  luck_id: Numeric
  luck_title?: string
  luck_tag?: string
  /** The header of the first layout, and of the second. */
  image?: ImageRecord[]
  image_img?: ImageRecord[]
  /** 1: the header says how many people like it. */
  luck_is_see?: Switch
  luck_like?: Numeric
  luck_price?: Numeric
  luck_count?: Numeric
  /** Drawn: 1 at a set time, 2 when enough people have joined, 3 by hand. */
  luck_mode?: State<1 | 2 | 3>
  /** As people read it. */
  luck_begin_time?: string
  luck_begin_number?: Numeric
  enjoyed_num?: Numeric
  hand_text?: string
  luck_state?: DrawState
  luck_start_time?: Numeric
  luck_end_time?: Numeric
  luck_before_start_time?: Numeric
  periods?: LotteryPeriod[]
  code?: DrawCode[]
  /** Empty for whoever has not won. */
  my_luck_code?: string
  get_code_note?: JoinNote[]
  prize?: LotteryPrize[]
  goods?: LotteryGoods[]
  user?: { user?: { avatarUrl?: string }[]; count?: Numeric }
  /** 1: friends bring further codes. */
  luck_fission?: Switch
  luck_give_number?: Numeric
  luck_code_max?: Numeric
  /** 1: members get more of them. */
  luck_vip_right?: Switch
  luck_vip_invite?: Numeric
  luck_vip_invite_max?: Numeric
  is_vip?: Switch
  /** 1: joining is paid for. */
  is_pay?: Switch
  /** 3: whoever joins says where he is. */
  luck_crowd?: Numeric
  /** 20: he has to follow the operator's account first. */
  is_subscribe?: Numeric
  subscribe_wechat_img?: string | ImageRecord[]
  /** 1: he will be told when it starts. */
  subscribe_start?: Numeric
  luck_rule?: string
  /** HTML. */
  luck_explain?: string
  community?: Contact
}

/** Which lottery, and which of its periods. */
export interface DrawKeys {
  luck_id?: Numeric
  period_id?: Numeric
}

const PRIZE_LISTS = ['prize', 'prize.cover'] as const

export const fetchLottery = async (keys: DrawKeys & { refresh?: 1 }, leave: () => void) => {
  const asked = { ...keys, no_login: 1 }
  const { data } = await askOrLeave<Lottery>('POST', 'luck.luck/LuckDetail', asked, leave)
  return withLists(
    expectRecord(data),
    ...PRIZE_LISTS,
    ...(['image', 'image_img', 'periods', 'code', 'get_code_note', 'goods', 'goods.goods.image'] as const),
    'user.user',
  )
}

export interface JoinForm extends DrawKeys, Partial<Point> {
  form_submit_id?: Numeric
  refresh?: 1
}

/** `data`: 2 if friends can bring further codes. */
export const joinLottery = (form: JoinForm) => app._postP<Numeric | null>('luck.luck/EnjoyLuck', { ...form })

/**
 * Tells the back end whose link has led here. If it fails, nobody is told; but a visitor has to log in, as he wouldn't
 * count for his friend.
 */
export const reportInviter = (keys: DrawKeys & { main_user_id: string }) =>
  needed(() => app._postP('luck.luck/shareLuck', { ...keys }, UNASKED))

export type Reminder = 'luckstart' | 'lottery'

/** False where the back end knows no such message. */
export const bookReminder = async (op: Reminder, about: { main_id?: Numeric } & DrawKeys) => {
  const [ids] = await fetchTemplateIds(op)
  if (!ids) return false
  await app._postP('wxapp.formid/save', { op, ids, type: 1, ...about })
  return true
}

/** What can be fetched with a code of its own. */
export interface WonPrize {
  prize_title?: string
  /** -1: for good. */
  end_time?: Numeric
  /** 1 fetched, 2 not yet. */
  is_get?: State<1 | 2>
  /** 2: too late. */
  is_overdue?: State<1 | 2>
  /** What was credited at once has no code; what has been fetched may have lost it. */
  param_c?: string
  param_s?: string
  num?: Numeric
}

export interface PrizeDetail {
  detail?: { cover?: string; tips?: string; title?: string; price?: Numeric }
  prize?: WonPrize[]
}

const PRIZE_DETAIL_ROUTES: Record<string, string> = {
  1: 'luck.luck/prizeDetail',
  2: 'praise.Praise/prizeDetail',
  3: 'blessing.blessing/blessingDetail',
}

/** Of a lottery, a likes contest or a card collection, by `type`. */
export const fetchPrizes = async (query: Record<string, string>) => {
  const route = PRIZE_DETAIL_ROUTES[query.type]
  if (!route) return {}
  return withLists(expectRecord((await app._getP<PrizeDetail>(route, query)).data), 'prize')
}

export interface PrizeCode {
  /** A picture. */
  qrcode?: string
  prize_title?: string
  /** 1: fetched. */
  is_get?: State<1 | 2>
  /** 2: too late. */
  is_no?: State<1 | 2>
}

export interface OldPrizeDetail {
  luck_detail?: Lottery
  /** A list, or numbered codes with their `surplus_number` beside them. */
  qrcode?: PrizeCode[] | Record<string, unknown>
  hit_detail?: {
    hit?: { prize_title?: string; business_id?: Numeric; prize_id?: Numeric; is_get?: State<1 | 2> }[]
  }
}

export const fetchOldPrizes = async (luck_id: string) => {
  const { data } = await app._getP<OldPrizeDetail>('luck.luck/prizeDetail', { luck_id })
  return withLists(expectRecord(data), 'luck_detail.image', 'hit_detail.hit')
}

/** A lottery with the periods that people may look back at. */
export interface Review extends Partial<Lottery> {
  join_count?: Numeric
}

export const fetchReview = async (luck_id: string): Promise<Review> => {
  const { data } = await app._postP<Review | null>('luck.luck/review', { luck_id })
  return isRecord(data) ? withLists(data as Review, 'periods', 'prize', 'image_img') : {}
}

/** How the operator wants the page of past periods to look. */
export interface ReviewStyle {
  cover?: string | ImageRecord[]
  bg_color?: string
  merchant_link?: string
  merchant_icon?: string | ImageRecord[]
}

export const fetchReviewStyle = async () =>
  (await app._postP<ReviewStyle | null>('luck.luck/getLuckReviewSet')).data ?? {}

export interface CodeRow extends DrawCode {
  create_time?: string
}

export const fetchCodes = async (search: DrawKeys & { page: number }) => {
  const { data } = await app._postP<PageOf<CodeRow> & { number?: Numeric }>('luck.luck/getCodeList', {
    ...search,
  })
  return pageWithLists(expectRecord(data))
}

/** A kind of campaign that the operator offers. */
export interface HubTab {
  key?: string
  value?: string
  /** The back end's route that lists its campaigns. */
  api: string
}

export const fetchHubTabs = async () => listOf((await app._postP<HubTab[] | null>('setting/getPlugins')).data)

export interface HubItem {
  to_path?: string
  /** 1 lottery, 2 likes contest, 5 purchase that is paid back. */
  type?: State<1 | 2 | 5>
  cover?: string | ImageRecord[]
  tips?: string
  title?: string
  sub_title?: string
  num?: Numeric
  surplus_num?: Numeric
  price?: Numeric
  line_price?: Numeric
  /** 2: has been paid back. */
  status?: State<1 | 2>
  status_text?: { txt?: string; bg_color?: string; color?: string }[]
  stores?: { cover?: string | ImageRecord[]; name?: string }[]
  /** 1: what is paid back is goods, else a card. */
  is_goods?: Switch
  goods_id?: Numeric
  free_id?: Numeric
  card_id?: Numeric
}

/** `isLeft`: another tab has been chosen since. */
export const fetchHubItems = async (api: string, page: number, leave: () => void, isLeft: () => boolean) => {
  const { data } = await askOrLeave<PageOf<HubItem>>('GET', api, { page }, leave, { isSilent: isLeft })
  return pageWithLists(expectRecord(data), 'status_text', 'stores')
}
