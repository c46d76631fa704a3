import { app } from '@/common/app'
import { untilShort } from '@/common/pagedList'
import type { ImageRecord, Numeric } from '@/common/records'
import { expectRecord, listOf, withLists } from '@/common/values'
import { fetchPromotionGoods } from '@/components/dealer/api'

const ROWS = 20

/** `size`: more than a page, when everything that stands in a list is asked for again. */
export const fetchGoods = async (query: Record<string, unknown>, page: number, size = 0) => {
  const rows = Math.max(size, ROWS)
  const { data } = await fetchPromotionGoods({ page, list_rows: rows, ...query })
  return untilShort(data, page, rows)
}

/** How a poster of several goods may look. */
export interface PosterTemplate {
  id: Numeric
  imgUrl?: string
}

export const fetchPosterTemplates = async () =>
  listOf((await app._getP<PosterTemplate[] | null>('user.dealer.Goods/posterTemplateList')).data)

/** Marks goods as a favourite, or takes the mark away. */
export const switchFavourite = (goods_id: Numeric) => app._getP('collection/userCollection', { goods_id })

export const deleteGoods = (ids: Numeric[]) =>
  app._postP('user.dealer.Goods/delete', { goods_ids: ids.join(',') })

/** What a poster of several goods leads to. */
export interface GoodsPoster {
  banner_img?: string
  goods_data?: {
    goods_id: Numeric
    goods_name?: string
    image?: ImageRecord[]
    sku?: { goods_price?: Numeric; line_price?: Numeric }[]
  }[]
}

export const fetchGoodsPoster = async (id?: Numeric) => {
  const { data } = await app._getP<GoodsPoster | null>('user.dealer.Goods/mergePosterList', { id })
  return withLists(expectRecord(data), 'goods_data', 'goods_data.image', 'goods_data.sku')
}
