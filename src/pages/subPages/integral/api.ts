import type { ImageRecord, Numeric, PageOf } from '@/common/records'
import { expectRecord, toNumber } from '@/common/values'
import { fetchGoodsPage } from '@/components/catalogue/api'
import { fetchOfferedCoupons } from '@/components/coupon/api'

export interface PointsGoods {
  goods_id: Numeric
  goods_name?: string
  image?: ImageRecord[]
  /** Points and money, both to be paid. */
  dk_integral?: Numeric
  goods_min_price?: Numeric
}

export const fetchPointsGoods = (page: number) =>
  fetchGoodsPage<PointsGoods>({ page, sortType: 'all', sortPrice: 1, type: 'goods', is_integral: 1 })

export const fetchPointsCoupons = async (page: number, listRow = 10) =>
  expectRecord(await fetchOfferedCoupons({ page, listRow, is_integral: 1 }))

/** These lists say how many rows there are in all. `shown` have been loaded before this page. */
export const untilAllShown = <Row>(sheet: PageOf<Row>, page: number, shown: number): PageOf<Row> => {
  const count = sheet.data.length
  const before = page === 1 ? 0 : shown
  return { ...sheet, last_page: count && before + count < toNumber(sheet.total) ? page + 1 : page }
}
