import type { GoodsDetail, GroupActivity, SpecGroup } from '@/common/goods'
import type { ImageRecord, Numeric } from '@/common/records'

export interface BargainActivity {
  /** Unix seconds. */
  start_time: Numeric
  end_time: Numeric
  low_price: Numeric
  /** HTML. */
  explain?: string
  /** Non-zero while the user may still start a bargain. */
  is_buy_num?: Numeric
  channel?: Numeric[] | null
}

export interface CouponOffer {
  coupon_id: Numeric
  name: string
  /** 10 amount off, 20 discount, 30 freight, 40 random amount. */
  coupon_type: Numeric
  discount?: Numeric
  reduce_price?: Numeric
  /** 0: needs an order of at least `rule_min_money`. */
  rule: Numeric
  rule_min_money?: Numeric
  /** Milliseconds. */
  start_time?: Numeric
  end_time?: Numeric
  /** 10 between the two dates, 20 on the day of receipt, 30 and 40 for `expire_day` days. */
  expire_type: Numeric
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
  dealer_tip?: unknown
  dealer_diy?: Numeric
  dealer_type?: Numeric
  user_is_dealer?: boolean
  expected_service?: string
}
