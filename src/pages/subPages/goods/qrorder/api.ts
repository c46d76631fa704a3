import { app } from '@/common/app'
import type { Numeric } from '@/common/records'
import { expectRecord, listOf, withLists } from '@/common/values'
import { readSpecs, type Dish } from './dishes'

/** A table of a restaurant. */
export interface Table {
  id: Numeric
  desk?: string
  store_id: Numeric
  business_store_name?: string
}

export const fetchTable = async (id: Numeric) =>
  expectRecord((await app._getP<Table | null>('matter.index/checkMatter', { id })).data)

export interface MenuCategory {
  category_id: Numeric
  name?: string
  icon?: string
}

export const fetchMenu = async (id: Numeric, store_id: Numeric) =>
  listOf((await app._getP<MenuCategory[] | null>('matter.index/goodsCate', { id, store_id })).data)

export const fetchDishes = async (category_id: Numeric, store_id: Numeric) => {
  const { data } = await app._getP<Dish[] | null>('matter.index/goodsList', { category_id, store_id })
  return listOf(data).map((dish) => ({ ...dish, category_id, specs: readSpecs(dish.skuData) }))
}

/** The diner's whole order; gives the rows that the checkout is to take. */
export const sendTableCart = async (store_id: Numeric, goods_data: string) => {
  const { data } = await app._postP<{ cart_indexes: Numeric | Numeric[] } | null>('matter.index/cartAdd', {
    store_id,
    goods_data,
  })
  return [withLists(expectRecord(data), 'cart_indexes').cart_indexes].flat().join(',')
}
