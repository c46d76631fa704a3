import { app } from '@/common/app'
import { GOODS_LISTS, type GoodsRow, type Sku, type SpecGroup } from '@/components/goods/goods'
import type { Numeric, PageOf, Switch } from '@/common/records'
import { expectRecord, listOf, pageWithLists, within, withLists } from '@/common/values'
import { asVisitor, fetchHeldRows, type StoreCart } from '@/components/cart/api'
import type { LikedRow } from '@/components/shop/api'

export interface StoreGoods extends GoodsRow {
  /** 1: can be ordered here, and a courier brings it. */
  run_errands?: Switch
}

interface StoreQuestion {
  bus_id: string
  store_id: string
  page: number
  list_row?: number
  category_id?: Numeric
}

export const fetchStoreGoods = async (question: StoreQuestion, ask = app._postP) => {
  const { data } = await ask<PageOf<StoreGoods> | null>('Business/activityGoods', { ...question })
  return pageWithLists(data, ...GOODS_LISTS)
}

export interface StoreCategory {
  category_id: Numeric
  name?: string
}

export const fetchStoreCategories = async (store_id: string) =>
  listOf((await app._getP<StoreCategory[] | null>('Business/getBusinessCate', { store_id })).data)

export const fetchLikedGoods = async (circle_id: unknown) => {
  const { data } = await app._postP<LikedRow[] | null>('Business/likeCircle', { circle_id })
  return listOf(withLists(data, ...within('goods', GOODS_LISTS)))
}

export interface CartTotals {
  total_num?: Numeric
  goods_price?: Numeric
  line_price?: Numeric
}

/** The rows of a store's cart and what they come to: both of the same moment, or none. */
export const fetchStoreCart = async (cart: StoreCart) => {
  const [rows, totals] = await Promise.all([
    fetchHeldRows({ ...cart, type: 50 }),
    app._getP<CartTotals | null>('cart/getCartAllData', { ...cart, ...asVisitor() }),
  ])
  return { rows, totals: totals.data ?? {} }
}

export const clearStoreCart = (cart: StoreCart) => app._postP('cart/clear', { ...cart })

export interface SpecSku extends Sku {
  goods_id: Numeric
}

export interface GoodsSpecs {
  goods_id: Numeric
  skuData?: SpecGroup[]
  sku?: SpecSku[]
}

export const fetchGoodsSpecs = async (goods_id: Numeric) => {
  const { data } = await app._getP<GoodsSpecs | null>('Goods/goodsSku', { goods_id })
  return withLists(expectRecord(data), 'skuData', 'skuData.spec_item_list', 'sku')
}
