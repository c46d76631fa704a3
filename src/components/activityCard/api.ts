import { app } from '@/common/app'
import type { GoodsRow } from '@/components/goods/goods'
import type { Numeric, PageOf } from '@/common/records'
import { listOf } from '@/common/values'

type CoveredGoods = GoodsRow & { price?: Numeric; image?: unknown }

export const fetchCoveredGoods = async (activity_cid: string, page: number) => {
  const query = { activity_cid, list_rows: 10, page }
  const { data } = await app._getP<PageOf<CoveredGoods> | null>('activityCard/getUseCardGoodsId', query)
  return data && { ...data, data: listOf(data.data).map(withCardPrice) }
}

const withCardPrice = (goods: CoveredGoods) =>
  ({ ...goods, goods_price: goods.price, goods_image: goods.image }) as GoodsRow
