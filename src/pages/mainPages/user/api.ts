import { app } from '@/common/app'
import type { Numeric, UserAnswer } from '@/common/records'
import type { LevelWays } from '@/components/dealer/api'

/** An entry of the operator's menu, under its id. */
export interface MenuEntry {
  id: string
  name?: string
  img?: string
  url?: string
  sort?: Numeric
}

export interface OrderShortcut {
  /** Names one of the app's order lists; any other opens `url`. */
  icon?: string
  img?: string
  name?: string
  url?: string
}

export interface OrderSection {
  name?: string
  url?: string
  list?: OrderShortcut[] | null
}

/** What the header offers and shows of the user's assets. */
export interface Control {
  is_member_card?: Numeric
  member_card_money?: string
  member_card_link?: string
  is_recharge_gift?: Numeric
  recharge_gift_money?: string
  recharge_gift_link?: string
  is_e_credit_score?: Numeric
  is_balance?: Numeric
  is_dealer_balance?: Numeric
  is_integral?: Numeric
}

export interface MemberOffer {
  /** "1": the membership card is on offer. */
  is_open?: Numeric
  card_title?: string
  /** The first of each pair is for those who are no members yet. */
  card_describe_first?: string
  card_describe_second?: string
  card_button_first?: string
  card_button_second?: string
}

export interface Dealer {
  user_diy?: Numeric
  is_open?: Numeric
  dealer_money?: Numeric
  no_settled_money?: Numeric
  day_money?: Numeric
  /** "1": distributors have levels. */
  is_dealer_leave?: Numeric
  leave_title?: string
  /** "1": levels have a page of their own. */
  leave_diy?: Numeric
  leave_last_info?: { leave_title?: string; leave_where?: LevelWays } | null
  /** "1": a distributor invites members too. */
  member_dealer?: Numeric
  team_diy?: Numeric
  is_move_protect?: Numeric
}

/** Answer of "user.index/detail" as the user centre reads it. */
export interface UserDetail extends UserAnswer {
  menus?: Record<string, Omit<MenuEntry, 'id'>> | null
  orderAllType?: OrderSection[] | null
  member_Info?: (MemberOffer & Record<string, unknown>) | null
  control?: Control | null
  dealer?: Dealer | null
}

/** The address of the cinema's web page; none while it is closed. */
export const fetchCinema = async () => {
  const { latitude, longitude } = await app.getLocation()
  return (await app._postP<string | null>('movie.Movie/inToMovie', { latitude, longitude })).data
}

export interface Profile {
  avatar_url: string
  nick_name: string
  birthday: string
}

export const saveProfile = (profile: Profile) => app._postP('user.index/saveUserMaterial', { ...profile })
