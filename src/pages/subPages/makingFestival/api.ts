import { app } from '@/common/app'
import type { Point } from '@/common/place'
import type { ImageRecord, Numeric, ServerLink, Switch } from '@/common/records'
import { expectRecord, isRecord, withLists } from '@/common/values'
import type { Contact } from '@/components/contact/ContactList.vue'

export interface FestivalStore extends Partial<Point> {
  id: Numeric
  name?: string
  address?: string
  mobile?: string
}

export interface ThemeFestival {
  special_name?: string
  /** Unix seconds. */
  start_time?: Numeric
  end_time?: Numeric
  /** The banner. */
  activity_map_id?: ImageRecord[]
  music_id?: ImageRecord[]
  colour?: string
  community?: Contact & { id?: Numeric }
  /** How many have bought, or taken part. */
  number?: Numeric
  forward_num?: Numeric
  views_num?: Numeric
  store?: FestivalStore[]
  /** HTML. */
  content?: string
  /** Plain text. */
  rule?: string
  navigation_icon?: ImageRecord[]
  navigation_text?: string
  linkurl?: ServerLink | string
  /** Its campaign of blessing cards. */
  blessing_id?: Numeric
}

export const fetchFestival = async (theme_festival_id: string, referee_id: string) => {
  const asked = { theme_festival_id, referee_id }
  const { data } = await app._getP<ThemeFestival>('festival.Festival/getThemeFestival', asked)
  return withLists(expectRecord(data), 'store', 'activity_map_id', 'music_id', 'navigation_icon')
}

export interface Gift {
  gift_id: Numeric
  image?: ImageRecord[]
  title?: string
  price?: Numeric
  /** Where it can be used. */
  store_ids?: FestivalStore[]
}

export interface GiftBag {
  goods_id?: Numeric
  goods_name?: string
  sku?: { goods_price?: Numeric; line_price?: Numeric; spec_sku_id?: Numeric }[]
  isexpress?: Switch
  iszt?: Switch
  transport_type?: Numeric
  /** 2: for followers of the operator's account. */
  handle?: Numeric
  gift?: Gift[]
}

export interface Bullet {
  avatarUrl?: string
  text?: string
}

export interface Buyer {
  order_id: Numeric
  avatarUrl?: string
  nickName?: string
}

export interface BagAnswer {
  data?: GiftBag
  /** 2: this user does not follow it. */
  have_in_wechat?: Numeric
  subscribe_wechat_img?: string | ImageRecord[]
  user_barrage?: Bullet[]
  buying_users?: Buyer[]
}

const fetchOffer = async <Offer extends object>(theme_festival_id: string) => {
  const { data } = await app._getP<Offer>('festival.Festival/getGiftOrBlessing', { theme_festival_id })
  return isRecord(data) ? data : ({} as Offer)
}

export const fetchGiftBag = async (id: string) =>
  withLists(
    await fetchOffer<BagAnswer>(id),
    ...(['data.gift', 'data.gift.store_ids', 'data.sku', 'user_barrage', 'buying_users'] as const),
  )

/** Who has completed a set of blessing cards. */
export interface BlessedAnswer {
  user_barrage?: { total?: Numeric; data?: { avatarUrl?: string; nickName?: string }[] }
}

export const fetchBlessed = async (id: string) =>
  withLists(await fetchOffer<BlessedAnswer>(id), 'user_barrage.data')

/** Each kind of section names picture and prices in its own way. */
export interface SectionGoods {
  goods_id: Numeric
  spike_id?: Numeric
  groups_id?: Numeric
  bargain_id?: Numeric
  goods_name?: string
  goods_image?: string
  file?: string
  image?: ImageRecord | ImageRecord[]
  price?: Numeric
  old_price?: Numeric
  goods_price?: Numeric
  line_price?: Numeric
  groups_price?: Numeric
  original_price?: Numeric
  bargain_price?: Numeric
}

export interface Period {
  start_time?: Numeric
  status?: Numeric
  goods?: SectionGoods[]
}

export interface Section {
  id: Numeric
  key?: string
  /** Depends on `key`. */
  data?: unknown[]
  /** The first has the background. */
  shopdata?: { thumb?: ImageRecord }[]
}

export interface FestivalLayout {
  /** The tabs, each with the id of its section. */
  navigation?: { id: Numeric; name?: string }[]
  data?: Section[]
}

export const fetchLayout = async (theme_festival_id: string) => {
  const { data } = await app._getP<FestivalLayout>('festival.Festival/getFestivalDiyPage', {
    theme_festival_id,
  })
  const layout: FestivalLayout = isRecord(data) ? data : {}
  return withLists(layout, 'navigation', 'data', 'data.data', 'data.shopdata')
}
