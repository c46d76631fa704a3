import { app } from '@/common/app'
import type { Params } from '@/common/requests'
import type { GoodsRow } from '@/components/goods/goods'
import type { Numeric, PageOf } from '@/common/records'
import { listOf, pageWithLists } from '@/common/values'

type CoveredGoods = GoodsRow & { price?: Numeric; image?: unknown }

export const fetchCoveredGoods = async (activity_cid: string, page: number) => {
  const query = { activity_cid, list_rows: 10, page }
  const { data } = await app._getP<PageOf<CoveredGoods> | null>('activityCard/getUseCardGoodsId', query)
  return data && { ...data, data: listOf(data.data).map(withCardPrice) }
}

const withCardPrice = (goods: CoveredGoods) =>
  ({ ...goods, goods_price: goods.price, goods_image: goods.image }) as GoodsRow

/** What the picture of any card tells. */
export interface CardFace {
  card_title?: string
  card_image?: string
  is_member_text?: string
  /** The merchant that serves the card. */
  server_name?: string
  server_logo?: string
}

/** A kind of card on sale. */
export interface ActivityCardRecord extends CardFace {
  id: Numeric
  card_price?: Numeric
  /** Left for sale. */
  item_num?: Numeric
  /** The most of one purchase; below 0: any number. */
  purchase_limit?: Numeric
  /** HTML. */
  content?: string
  remark?: string
}

export const fetchCards = async (search: Params, ask = app._getP) =>
  pageWithLists((await ask<PageOf<ActivityCardRecord> | null>('activityCard/list', search)).data)
