import { app } from '@/common/app'
import type { GoodsRow } from './goods'
import { removePoint } from '@/common/util'
import { isMissing, isOn, isSame, toNumber } from '@/common/values'
import type { Query } from '@/platform/routes'

/** What every goods grid shows and opens alike. */

const ACTIVITY_IDS: Record<string, 'spike_id' | 'group_id' | 'bargain_id'> = {
  1: 'spike_id',
  2: 'group_id',
  4: 'bargain_id',
}

export const openGoods = (query: Query) =>
  app.navigationTo({ url: 'pages/subPages/goods/index/index', query })

export const goodsQuery = (goods: GoodsRow): Query => {
  const activity = ACTIVITY_IDS[String(goods.activity_type)]
  return { goods_id: goods.goods_id, ...(activity && { [activity]: goods[activity] }) }
}

export const byDistance = (goods: GoodsRow[]) => {
  const way = ({ width }: GoodsRow) => (isMissing(width) ? Infinity : toNumber(width))
  return [...goods].sort((one, other) => (way(one) === way(other) ? 0 : way(one) - way(other)))
}

export const commissionText = (goods: GoodsRow, word: unknown) =>
  isOn(goods.dealer_tip) && toNumber(goods.dealer_money) > 0 ? `${word || ''}:¥${goods.dealer_money}` : ''

/** In the points mall. */
export const pointsPrice = ({ dk_integral, goods_min_price }: Partial<GoodsRow>) =>
  `${removePoint(dk_integral)}积分 + ${removePoint(goods_min_price)}元`

export const isTiered = (goods: GoodsRow) => isSame(goods.is_step_price, 1)
