import { app } from '@/common/app'
import type { Point } from '@/common/place'
import type { ImageRecord, Numeric, State, Switch } from '@/common/records'
import { expectRecord, toNumber, withLists } from '@/common/values'
import type { Contact } from '@/components/contact/ContactList.vue'
import type { BusinessStore } from '@/components/shop/stores'

/** One kind of card, and how many of them the person holds. */
export interface BlessingFont {
  font_index: Numeric
  /** The word on it. */
  name?: string
  description?: string
  num?: Numeric
  colours_img?: ImageRecord[]
  /** As long as none is held. */
  gray_img?: ImageRecord[]
}

export interface BlessingPrize {
  title?: string
  image?: string | ImageRecord[]
  prize_num?: Numeric
  /** How many have been won. */
  prize_get_num?: Numeric
  bus_name?: string
  store_ids?: BusinessStore[]
}

export interface BlessingGoods {
  goods_id: Numeric
  image?: string | ImageRecord[]
  goods_name?: string
  goods_price?: Numeric
  line_price?: Numeric
}

export interface BlessingSetting {
  /** 1: only some templates have a picture. */
  type?: Numeric
  template?: Numeric
  font_color?: string
  font_color_no?: string
  /** 1: doubles may be given to friends. */
  is_give?: Switch
  share_title?: string
  share_description?: string
}

/** A campaign in which people draw cards until they have a set. */
export interface Blessing {
  blessing_id: Numeric
  title?: string
  /** 3: over. */
  status?: State<1 | 2 | 3>
  /** Unix seconds. */
  start_time?: Numeric
  end_time?: Numeric
  blessing_img?: string | ImageRecord[]
  blessing_music?: string
  background_color?: string
  look_num?: Numeric
  forward_num?: Numeric
  join_user_num?: Numeric
  user_status?: State<0 | 1 | 2>
  is_win_user_draw?: State<1 | 2>
  /** Draws left. */
  user_open_num?: Numeric
  /** 1: people have to follow the operator's account before they draw. */
  is_subscribe?: Numeric
  /** 2: this user has not followed it. */
  have_in_wechat?: Numeric
  subscribe_wechat_img?: string | ImageRecord[]
  font?: BlessingFont[]
  setting?: BlessingSetting
  /** Cards that may still be given away. */
  send_number?: Numeric
  prize?: BlessingPrize[]
  prize_price?: Numeric
  goods?: BlessingGoods[]
  community?: Contact[]
  /** HTML. */
  content?: string
  /** Plain text. */
  blessing_rule?: string
}

type Ask = typeof app._postP

export const fetchBlessing = async (
  blessing_id: Numeric,
  referee_id: Numeric = '',
  ask: Ask = app._postP,
) => {
  const { data } = await ask<Blessing>('blessing.blessing/detail', { blessing_id, referee_id })
  return withLists(
    expectRecord(data),
    ...(['font', 'font.colours_img', 'font.gray_img', 'goods', 'community'] as const),
    ...(['prize', 'prize.store_ids', 'prize.store_ids.time'] as const),
  )
}

export interface DrawnCard {
  name?: string
  font_index?: Numeric
  /** Draws left. */
  open_num?: Numeric
}

export const joinBlessing = async (blessing_id: Numeric, { lat, lng }: Point) =>
  (await app._postP<DrawnCard | null>('blessing.blessing/join', { blessing_id, lat, lng })).data ?? {}

/** Puts a card into a link for a friend. Gives the link's key. */
export const logGift = async (blessing_id: Numeric, font_index: Numeric, isSilent: () => boolean) => {
  const asked = { blessing_id, font_index }
  const { data } = await app._postP<{ log_id?: Numeric } | null>('blessing.blessing/forward', asked, {
    isSilent,
  })
  return toNumber(data?.log_id)
}

/** What the link of a card for a friend holds. */
export interface Gift {
  log_id: Numeric
  font_index: Numeric
}

/** 1: there was nothing to take. */
export const takeGift = async (
  blessing_id: Numeric,
  { font_index, log_id }: Gift,
  isSilent: () => boolean,
) => {
  const asked = { blessing_id, font_index, log_id }
  return toNumber((await app._postP<Numeric>('blessing.blessing/shareFont', asked, { isSilent })).data)
}
