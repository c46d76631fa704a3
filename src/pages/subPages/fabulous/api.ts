import { app } from '@/common/app'
import type { Point } from '@/common/place'
import type { ImageRecord, Numeric, PageOf, UserInfo } from '@/common/records'
import { UNASKED } from '@/common/requests'
import { expectRecord, pageWithLists, withLists } from '@/common/values'
import type { Contact } from '@/components/contact/ContactList.vue'

export interface ContestPrize {
  image?: string | ImageRecord[]
  /** The place that it rewards. */
  number?: Numeric
  /** Likes that it takes. */
  praise_num?: Numeric
  title?: string
  /** How many of it are left. */
  prize_num?: Numeric
  prize_money?: Numeric
  bus_name?: string
}

export interface ContestGoods {
  goods_id: Numeric
  image?: string | ImageRecord[]
  goods_name?: string
  goods_price?: Numeric
  line_price?: Numeric
}

export interface Contest {
  title?: string
  praise_img?: string | ImageRecord[]
  praise_music?: string
  /** Unix seconds. */
  start_time?: Numeric
  end_time?: Numeric
  look_num?: Numeric
  forward_num?: Numeric
  /** 1 prizes by place, 2 by likes. */
  type?: Numeric
  prize?: ContestPrize[]
  community?: Contact[]
  goods?: ContestGoods[]
  /** HTML. */
  content?: string
  /** 1: people have to follow the operator's account before they take part. */
  is_subscribe?: Numeric
  /** 2: this user has not followed it. */
  have_in_wechat?: Numeric
  subscribe_wechat_img?: string | ImageRecord[]
  /** 5: whoever joins says where he is. */
  user_group?: Numeric
}

export const fetchContest = async (praise_id: string, referee_id: Numeric) => {
  const { data } = await app._postP<Contest>('praise.Praise/detail', { praise_id, referee_id })
  return withLists(expectRecord(data), 'prize', 'community', 'goods')
}

export interface Entrant extends UserInfo {
  praise_num?: Numeric
}

export interface Supporter {
  avatarUrl?: string
  nickName?: string
  create_time?: string
}

/** What somebody has collected; without a name he has not joined. */
export interface Entry {
  user_data?: Entrant
  help_data?: Supporter[]
  /** The viewer has liked it. */
  is_help?: unknown
}

export const fetchEntry = async (praise_id: string, referee_id: Numeric) => {
  const { data } = await app._postP<Entry | null>('praise.Praise/praiseJoinInfo', { praise_id, referee_id })
  return withLists(data, 'help_data') ?? {}
}

export interface Entrants {
  join_count?: Numeric
  join_data?: UserInfo[]
  /** The best first. */
  order_lists?: Entrant[]
}

export const fetchEntrants = async (praise_id: string) => {
  const { data } = await app._postP<Entrants | null>('praise.Praise/joinUser', { praise_id })
  return withLists(data, 'join_data', 'order_lists') ?? {}
}

const WINNERS = 25

export const fetchWinners = async (praise_id: string, page: number) => {
  const asked = { praise_id, page, list_rows: WINNERS }
  const { data } = await app._postP<PageOf<Supporter> | null>('praise.Praise/hasPrizeUser', asked)
  return pageWithLists(data)
}

export const join = (praise_id: string, place?: Point) =>
  app._postP('praise.Praise/join', { praise_id, ...place })

/** Only the message tells whether it has worked. */
export const like = async (praise_id: string, referee_id: Numeric) =>
  (await app._postP('praise.Praise/praise', { praise_id, referee_id })).msg === '点赞成功'

export const countForward = (praise_id: string) => app._postP('praise.Praise/forward', { praise_id }, UNASKED)
