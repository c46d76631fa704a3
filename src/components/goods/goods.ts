import type { ImageRecord, Numeric, ServerLink, State, Switch } from '@/common/records'
import { firstImage, isOn, isSame } from '@/common/values'

/** The goods records that the goods page, the SKU sheet, goods lists, groups and the checkout share. */

export interface Sku {
  /** The `signid` of its item in each spec group, joined by "_"; empty for goods with nothing to choose. */
  spec_sku_id: string
  /** By this the kitchen knows a dish. */
  goods_sku_id?: Numeric
  /** The chosen values, joined by "+". */
  title?: string
  goods_price: Numeric
  line_price?: Numeric
  groups_price?: Numeric
  groups_stock?: Numeric
  coupon_price?: Numeric
  member_coupon_price?: Numeric
  member_price?: Numeric
  stock_num: Numeric
  image?: ImageRecord | null
  /** 20: limited to `limit_num` pieces. On the goods itself 10 means limited. */
  limit_buy?: State<10 | 20>
  limit_num?: Numeric
  /** False or 0: takes no part in the goods' activity. */
  is_use?: boolean | Numeric
}

export interface SpecItem {
  signid: Numeric
  spec_title: string
  checked?: boolean
  disabled?: boolean
}

export interface SpecGroup {
  spec_item: string
  /** A note on it. */
  desc?: string
  spec_item_list: SpecItem[]
}

export interface GroupActivity {
  /** Unix seconds. */
  stime: Numeric
  etime: Numeric
  join_num: Numeric
  groups_price: Numeric
  min_price?: Numeric
  tags?: string
  /** 1: at most `limit_num` pieces for each user. */
  is_limit?: Switch
  limit_num?: Numeric
  is_commander_discount?: Switch
  commander_discount?: Numeric
  is_show_groups?: Switch
  groupsNumber?: Numeric
  /** What the user has bought already; counts only as text. */
  buyNumber?: unknown
  /** Client types that may take part. */
  channel?: unknown
}

export interface PriceTier {
  lower_limit: Numeric
  upper_limit: Numeric
  step_price: Numeric
  member_step_price: Numeric
  /** Pieces still unsold. */
  number: Numeric
  /** 1 selling now, 2 sold out, 3 not yet reached. */
  type: State<1 | 2 | 3>
}

export interface GoodsComment {
  user?: { avatarUrl?: string; nickName?: string } | null
  create_time: string
  score: Numeric
  content: string
  comment_image?: ImageRecord[] | null
}

export interface GiftPack {
  image?: ImageRecord[]
  title: string
  price: Numeric
  store_count: Numeric
  store_ids: Numeric[]
}

/** `detail` of "goods/detail". */
export interface GoodsDetail {
  goods_id: Numeric
  goods_name: string
  selling_point?: string
  image: ImageRecord[]
  video?: string
  music?: string
  /** HTML. */
  content?: string
  by_know?: string
  /** 0 ordinary, 1 flash sale, 2 group buying, 3 lottery, others bargain. */
  sale_type: Numeric
  /** 10 one kind, 20 several to choose from. */
  spec_type: State<10 | 20>
  sku: Sku[]
  sku_count: Numeric
  goods_min_price: Numeric
  /** 10 limited, 20 not. */
  limit_buy?: State<10 | 20>
  limit_num?: Numeric
  surplus_quantity?: Numeric
  is_member_price?: Switch
  member_price?: Numeric
  coupon_price?: Numeric
  card_set_title?: string
  is_member?: Switch
  user_is_member?: Switch
  member_exclusive?: Switch
  member_exclusive_remark?: string
  member_exclusive_url?: ServerLink | string
  is_like?: Switch
  viewed?: Numeric
  is_sales?: Switch
  goods_sales?: Numeric
  is_stock?: Switch
  span?: string
  /** Activity ids: -1 for none. */
  spike_id?: Numeric
  group_id?: Numeric
  bargain_id?: Numeric
  free_id?: Numeric
  /** Unix seconds; from `et_time` to the start buyers may ask for a reminder. */
  start_time?: Numeric
  end_time?: Numeric
  et_time?: Numeric
  share_num?: Numeric
  pid_avatarUrl?: string
  pid_nickName?: string
  /** 20: goes off the shelf at `under_time`, in milliseconds. */
  is_under?: State<10 | 20>
  under_time?: Numeric
  /** 10 on sale. */
  goods_status: State<10>
  /** 1 a reminder of `open_sale_time` (milliseconds) can be booked, 2 it is booked. */
  is_open_sale?: State<0 | 1 | 2>
  open_sale_time?: Numeric
  hide_info?: string[]
  step_price?: PriceTier[]
  transport_type: Numeric
  isexpress?: Switch
  iszt?: Switch
  run_errands?: Switch
  bus_id: Numeric
  delivery_store_id?: Numeric
  goods_category?: { category_id: Numeric }[]
  /** The least that the delivering store takes an order for. */
  start_price?: Numeric
  is_automatic?: Switch
  is_shopping_cart?: Switch
  is_meal?: Switch
  meal_together_buy?: Numeric
  is_reservation?: Switch
  is_pre_shopping?: Numeric
  effect?: Numeric
  validity?: Numeric
  /** Milliseconds: from, to. */
  validity_starttime?: Numeric[]
  is_distribution?: Switch
  first_money?: Numeric
  share_money?: Numeric
  rebate_commission?: Numeric
  team_commission?: Numeric
  is_buy_and_give?: Switch
  buy_and_give_rules?: { purchase: Numeric; give: Numeric }[]
  purchase_period?: string
  collocation?: { goods: GoodsRow }[]
  gift?: GiftPack[]
  adsense_image?: ImageRecord[]
  adsense_link?: ServerLink | string
  more_store?: Switch
  dial?: Numeric
  comment_data?: GoodsComment[]
  comment_data_count?: Numeric
  share_title?: string
  sapp_img?: string
  buy_tip?: string
}

/** A goods item in a list. */
export interface GoodsRow {
  goods_id: Numeric
  goods_name: string
  desc?: string
  image?: ImageRecord[]
  /** The first image; lists of some routes leave it to the app. */
  goods_image?: string
  goods_price?: Numeric
  /** Set: `goods_price` is the price to show, whatever the SKUs cost. */
  display?: unknown
  goods_min_price?: Numeric
  /** In the points mall: to be paid besides `goods_min_price`. */
  dk_integral?: Numeric
  spec_type?: State<10 | 20>
  sku?: Sku[]
  /** 1: the lowest of tiered prices. */
  is_step_price?: Switch
  line_price?: Numeric
  is_member_price?: Switch
  coupon_price?: Numeric
  dealer_money?: Numeric
  dealer_tip?: Switch
  goods_sales?: Numeric
  /** Kilometres from the user. */
  width?: Numeric
  stock_num?: Numeric
  /** 1: sold out. */
  has_sale?: Switch
  /** 0 none, 1 flash sale, 2 group buying, 4 bargaining. */
  activity_type?: Numeric
  spike_id?: Numeric
  group_id?: Numeric
  bargain_id?: Numeric
}

export const GOODS_LISTS = ['image', 'sku'] as const

type CardSource = Pick<
  GoodsRow,
  'image' | 'spec_type' | 'goods_min_price' | 'sku' | 'display' | 'goods_price'
>

const cardPrice = (row: CardSource) => {
  if (isOn(row.display)) return row.goods_price
  return isSame(row.spec_type, 20) ? row.goods_min_price : row.sku?.[0]?.goods_price
}

/** What a goods card shows of a row: its picture, and the price of the cheapest way to buy it. */
export const toGoodsCard = <Row extends CardSource>(row: Row) => ({
  ...row,
  goods_image: firstImage(row.image),
  goods_price: cardPrice(row) ?? '',
  line_price: row.sku?.[0]?.line_price ?? '',
})
