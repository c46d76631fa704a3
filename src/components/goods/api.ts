import { app } from '@/common/app'
import { needed } from '@/common/askLogin'
import { askOrLeave } from '@/common/askOrLeave'
import { outcomeOf } from '@/common/lostConnection'
import type { ImageRecord, Numeric, PageOf, ServerLink, State, Switch } from '@/common/records'
import type { Params, SendOptions } from '@/common/requests'
import { expectRecord, isRecord, listOf, withLists } from '@/common/values'
import { GOODS_LISTS, type GoodsDetail, type GoodsRow, type GroupActivity, type SpecGroup } from './goods'

export interface BargainActivity {
  /** Unix seconds. */
  start_time: Numeric
  end_time: Numeric
  low_price: Numeric
  /** HTML. */
  explain?: string
  /** Non-zero while the user may still start a bargain. */
  is_buy_num?: Numeric
  channel?: unknown
}

export interface CouponOffer {
  coupon_id: Numeric
  name: string
  /** 10 amount off, 20 discount, 30 freight, 40 random amount. */
  coupon_type: State<10 | 20 | 30 | 40>
  discount?: Numeric
  reduce_price?: Numeric
  /** 0: needs an order of at least `rule_min_money`. */
  rule: Numeric
  rule_min_money?: Numeric
  /** Milliseconds. */
  start_time?: Numeric
  end_time?: Numeric
  /** 10 between the two dates, 20 on the day of receipt, 30 and 40 for `expire_day` days. */
  expire_type: State<10 | 20 | 30 | 40>
  expire_day?: Numeric
  /** 1: for members only. */
  where?: Numeric
  min?: Numeric
  max?: Numeric
}

export interface RedEnvelope {
  id: Numeric
  name: string
  money: Numeric
  /** 10: without a threshold. */
  rule: Numeric
  rule_order_money?: Numeric
  /** 10: `available_time` lists dates in Unix seconds, else it is a number of days. */
  available_type: Numeric
  available_time: Numeric[] | Numeric
}

export interface CommunityCard {
  id: Numeric
  headimg?: ImageRecord[]
  title: string
  des: string
  mobile?: string
}

export interface Service {
  title: string
  content: string
}

/** `data` of "goods/detail". */
export interface GoodsAnswer {
  detail: GoodsDetail
  specData?: SpecGroup[]
  param?: { value?: { name: string; value: string }[] }
  serve?: Service[]
  fw_icon_off?: Numeric
  fw_icon?: string
  /** What points can pay of this goods. */
  balance?: { max_integral: Numeric; str: string; max_rebate_money: Numeric } | null
  coupon_list?: CouponOffer[]
  red_envelopes_list?: RedEnvelope[]
  groupData?: GroupActivity | null
  /** Set: the purchase limits in force are those of `groupData`. */
  group_id?: Numeric
  bargain_data?: BargainActivity | null
  /** Reward of a finished visit task, and the bargain that it belongs to. */
  money?: Numeric
  bargain_group_id?: Numeric
  community?: CommunityCard | null
  text_diy?: Partial<
    Record<'friend' | 'collocation' | 'bus_info' | 'buy_notice' | 'goods_detail' | 'evaluate', string>
  >
  user_image?: { avatarUrl: string }[]
  dealer_tip?: Switch
  dealer_diy?: Numeric
  dealer_type?: Numeric
  user_is_dealer?: Switch
  expected_service?: string
}

export interface GoodsQuery {
  goods_id: Numeric
  spike_id?: Numeric
  group_id?: Numeric
  bargain_id?: Numeric
  referee_id?: Numeric
  bargain_group_id?: Numeric
}

interface GoodsLoading {
  onGoods(answer: GoodsAnswer): void
  /** The person has read why the goods can't be shown. */
  onRefused(): void
  /** `isLost`: nobody has said anything of the goods. */
  onEnd(hasGoods: boolean, isLost: boolean): void
}

const ANSWER_LISTS = [
  'detail.image',
  'detail.sku',
  'detail.hide_info',
  'detail.step_price',
  'detail.goods_category',
  'detail.validity_starttime',
  'detail.buy_and_give_rules',
  'detail.collocation',
  'detail.collocation.goods.image',
  'detail.collocation.goods.sku',
  'detail.gift',
  'detail.gift.image',
  'detail.gift.store_ids',
  'detail.adsense_image',
  'detail.comment_data',
  'detail.comment_data.comment_image',
  'specData',
  'specData.spec_item_list',
  'param.value',
  'serve',
  'coupon_list',
  'red_envelopes_list',
  'red_envelopes_list.available_time',
  'community.headimg',
  'user_image',
] as const

const ROUTE = 'goods/detail'

const withVariants = (answer: GoodsAnswer): GoodsAnswer => {
  const { detail, ...more } = withLists(answer, ...ANSWER_LISTS)
  return { ...more, detail: { ...expectRecord(detail), sku: detail.sku ?? [] } }
}

export const loadGoods = async (query: GoodsQuery, { onGoods, onRefused, onEnd }: GoodsLoading) => {
  let isLost = false
  const ask = () => askOrLeave<GoodsAnswer>('GET', ROUTE, { ...query }, onRefused)
  const answer = await needed(ask).catch((failure) => {
    isLost = outcomeOf(failure) === 'unknown'
  })
  // Goods that are gone may come as null or an empty list.
  const hasGoods = isRecord(answer?.data) && isRecord(answer.data.detail)
  try {
    if (hasGoods) onGoods(withVariants(answer.data))
  } finally {
    onEnd(hasGoods, isLost)
  }
}

/** Goods with all that their own page shows. */
export const fetchGoods = async (query: GoodsQuery, options?: SendOptions) => {
  const { data } = await app._getP<GoodsAnswer | null>(ROUTE, { ...query }, options)
  return withVariants(expectRecord(data))
}

export const fetchGoodsDetail = async (goods_id: Numeric) => (await fetchGoods({ goods_id })).detail

export interface Banner {
  image_url?: string
  link?: ServerLink | string
}

/** Over the hotels, or over the activity cards. */
export const fetchBanners = async (query: { type?: 'card' } = {}) =>
  listOf((await app._getP<Banner[] | null>('goods/bannerHotel', query)).data)

/** Goods that are cheaper for a group. */
export interface GroupOffer {
  goods_id: Numeric
  groups_id?: Numeric
  /** 1: can be bought now. */
  status?: unknown
  image?: unknown
  goods_name?: string
  group_number?: Numeric
  groups_price?: Numeric
  original_price?: Numeric
  already_spell?: Numeric
}

/** Nothing when the answer says nothing of them. */
export const fetchGroupGoods = async (leave: () => void) => {
  const route = 'groups.Groups/getGroupsGoodList'
  const { data } = await askOrLeave<Partial<PageOf<GroupOffer>> | null>('GET', route, {}, leave)
  return data?.data === undefined ? undefined : listOf(data.data)
}

/** Goods that the back end recommends beside others, or those of a red packet. */
export const fetchRecommended = async (query: Params, isPacket = false) => {
  const route = isPacket ? 'redenvelopes.Redenvelopes/getRecommendGoods' : 'goods/recommendGoods'
  const { data } = await app._postP<GoodsRow[] | null>(route, { ...query, no_login: 1 })
  return listOf(withLists(data, ...GOODS_LISTS))
}
