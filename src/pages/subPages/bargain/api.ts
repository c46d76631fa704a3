import { app } from '@/common/app'
import type { CouponRecord } from '@/components/coupon/terms'
import type { Numeric, State, Switch, UserInfo } from '@/common/records'
import { expectRecord, isRecord, withLists } from '@/common/values'
import type { GoodsDetail } from '@/components/goods/goods'

/** What names a bargain, or the goods that somebody wants to start one for. */
export interface BargainKeys {
  group_id?: string
  bargain_id?: string
  goods_id?: string
  goods_sku_id?: string
  /** "1": a new one in place of one that has ended. */
  again_bargain?: string
}

export interface BargainHelp {
  user?: UserInfo
  money?: Numeric
}

export interface Bargain {
  /** 1 running, 2 at its lowest price, 3 ended, 4 out of time. */
  status?: State<1 | 2 | 3 | 4>
  /** 2: of the user himself. */
  recommend?: State<1 | 2>
  /** 1: whoever looks at somebody else's may start one as well. */
  is_use_bargain?: Switch
  /** 1 has helped, 2 not yet. */
  is_help?: State<1 | 2>
  me_to?: unknown
  /** 2: can be bought before the lowest price is reached. */
  buy_setting?: State<1 | 2>
  /** 20: no button at the lowest price. */
  is_buy?: Numeric
  buy_price?: Numeric
  pay_price?: Numeric
  low_price?: Numeric
  /** Cut so far, and still to cut. */
  is_bargain_price?: Numeric
  surplus_price?: Numeric
  /** Percent. */
  progress?: Numeric
  stock?: Numeric
  /** Unix seconds. */
  end_time?: Numeric
  goods_id?: Numeric
  /** Of this bargain; `id` is that of the activity. */
  group_id?: Numeric
  id?: Numeric
  spec_sku_id?: Numeric
  goods?: Partial<GoodsDetail>
  user?: UserInfo
  bus_detail?: { id?: Numeric; name?: string; describe?: string; bgimg?: string[] }
  help_user?: BargainHelp[]
  /** What has just been cut, to be told at once. */
  help_array?: { money?: Numeric } | []
  visit?: { goods_visit?: Numeric; business_visit?: Numeric }
  /** HTML. */
  explain?: string
}

/** The back end may begin a new bargain for this request. */
export const fetchBargain = async (keys: BargainKeys) => {
  const { data } = await app._getP<Bargain | null>('bargain.Bargain/getBargainDetail', { ...keys })
  const bargain: Bargain = isRecord(data) ? data : {}
  return withLists(bargain, 'goods.image', 'bus_detail.bgimg', 'help_user')
}

export interface HelpCut {
  money?: Numeric
  progress?: Numeric
  /** Given for the help. */
  coupon?: CouponRecord | null
  /** How long it can be used, in Unix seconds. */
  time?: { start_time?: Numeric; end_time?: Numeric }
}

export const helpBargain = async (keys: BargainKeys) =>
  expectRecord((await app._getP<HelpCut>('bargain.Bargain/helpBargain', { ...keys })).data)
