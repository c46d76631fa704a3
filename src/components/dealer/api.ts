import { app } from '@/common/app'
import type { ImageRecord, Numeric, PageOf } from '@/common/records'
import { expectRecord, pageWithLists } from '@/common/values'

export interface LevelGoods {
  goods_id: Numeric
  goods_name?: string
  goods_price?: Numeric
  image?: ImageRecord[] | string
}

/** What a distributor has to do for a level. */
export interface LevelCondition {
  finish?: unknown
  goods?: LevelGoods[] | null
  text?: string
  value?: Numeric
}

/** The conditions of a level as they come. */
export type LevelWays = ({ introduction?: LevelCondition | null } | null)[] | null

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
  /** 20: in several kinds. */
  spec_type?: Numeric
  sku?: { sku_title?: string; goods_price?: Numeric; dealer_money?: Numeric }[]
  /** Among the distributor's favourites. */
  collection?: unknown
  link?: string
}

export const fetchPromotionGoods = async (query: Record<string, unknown>) => {
  const { data } = await app._getP<PageOf<PromotionGoods> | null>('user.dealer.Goods/getList', query)
  return pageWithLists(expectRecord(data), 'sku')
}
