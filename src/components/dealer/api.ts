import { app } from '@/common/app'
import type { ImageRecord, Numeric, PageOf, State, Switch } from '@/common/records'
import { expectRecord, pageWithLists, withLists } from '@/common/values'

/** Goods that a distributor can promote. */
export interface PromotionGoods {
  goods_id: Numeric
  goods_name?: string
  file?: ImageRecord
  goods_price?: Numeric
  line_price?: Numeric
  /** For selling it. */
  rebate_commission?: Numeric
  /** For what the team sells; empty where there is none. */
  team_commission?: Numeric
  /** 20: sold in several variants. */
  spec_type?: State<10 | 20>
  sku?: { sku_title?: string; goods_price?: Numeric; dealer_money?: Numeric }[]
  /** Among the distributor's favourites. */
  collection?: unknown
  link?: string
}

export const fetchPromotionGoods = async (query: Record<string, unknown>) => {
  const { data } = await app._getP<PageOf<PromotionGoods> | null>('user.dealer.Goods/getList', query)
  return pageWithLists(expectRecord(data), 'sku')
}

/** Whoever earns by inviting people and selling to them. */
export interface Distributor {
  avatarUrl?: string
  real_name?: string
  referee_name?: string
  referee_id?: Numeric
  leave_open?: unknown
  is_show_license?: Switch
  /** HTML. */
  license?: string
  /** "1" the team by its levels, "2" customers and sellers. */
  team_diy?: Numeric
  /** Whoever is bound stays: the list of customers is closed. */
  is_move_protect?: Switch
  total_num?: Numeric
  first_num?: Numeric
  second_num?: Numeric
  third_num?: Numeric
  Day_money?: Numeric
  month_money?: Numeric
  total_money?: Numeric
  /** Ready to be withdrawn. */
  money?: Numeric
  is_dealer_free_open?: Switch
  dealer_free_res?: {
    withdrawals?: Numeric
    surplus_money?: Numeric
    total_consumption?: Numeric
    money?: Numeric
  }
  /** HTML. */
  dealer_free_explain?: string
  goods?: {
    goods_id: Numeric
    image?: ImageRecord[]
    goods_name?: string
    rebate_commission?: Numeric
    goods_price?: Numeric
  }[]
}

/** The back end keeps the figures for a while; with `is_refresh` it counts anew. */
export const fetchDistributor = async (query: { is_refresh?: 1 } = {}) => {
  const { data } = await app._getP<Distributor | null>('user.dealer.User/getDistributor', query)
  return withLists(expectRecord(data), 'goods', 'goods.image')
}
