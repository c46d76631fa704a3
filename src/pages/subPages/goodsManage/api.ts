import { app } from '@/common/app'
import type { Sku } from '@/components/goods/goods'
import type { ImageRecord, Numeric, PageOf, State } from '@/common/records'
import type { StoredFile } from '@/common/requests'
import { choicesOf, expectRecord, listOf, pageWithLists, withLists } from '@/common/values'

/** A goods item as its merchant sees it. */
export interface ManagedGoods {
  goods_id: Numeric
  /** State of its review: 2 and 3 have badges of their own. */
  status?: State<1 | 2 | 3>
  goods?: {
    goods_id: Numeric
    goods_name?: string
    image?: ImageRecord[]
    sku?: (Partial<Sku> & { goods_sales?: Numeric })[]
  }
}

export interface GoodsQuery {
  bus_id?: string
  store_id?: string
  goods_status: Numeric
  /** 1: what is sold out. */
  has_sale: Numeric
  goods_name: string
}

export const fetchManagedGoods = async (query: GoodsQuery, page: number) => {
  const { data } = await app._postP<PageOf<ManagedGoods> | null>('Goods/goodsList', { ...query, page })
  return pageWithLists(data, 'goods.image', 'goods.sku')
}

export const deleteGoods = (goods_id?: Numeric) => app._postP('Goods/deleteGodos', { goods_id })

export interface GoodsType {
  transport_type: Numeric
  name: string
}

export interface Category {
  category_id: Numeric
  name: string
  child?: Category[]
}

export interface Named {
  id: Numeric
  name: string
}

export const fetchGoodsTypes = async () =>
  listOf((await app._postP<GoodsType[] | null>('Goods/goodsType')).data)

export const fetchCategories = async (bus_id?: string) => {
  const { data } = await app._postP<Category[] | null>('Goods/categoryIndex', { bus_id })
  return listOf(withLists(data, 'child', 'child.child'))
}

export const fetchStores = async (bus_id?: string) =>
  listOf((await app._postP<Named[] | null>('Goods/getStore', { bus_id })).data)

export const fetchTemplates = async () =>
  listOf((await app._postP<Named[] | null>('Setting/goodsDeliveryAll')).data)

/** The fields of a goods item that its merchant edits. */
export interface GoodsForm {
  /** The kind of goods: 10 taken at the store, 20 sent. */
  transport_type: Numeric
  goods_name: string
  selling_point: string
  /** Plain text. */
  content: string
  category_id: Numeric[]
  /** Only the first can be edited here; the others go back as they came. */
  sku: Partial<Sku>[]
  store_id: Numeric[]
  /** The freight template. */
  delivery_id: Numeric
  /** Switches, 1 or 0: by express, collected at the store, by a courier of the city. */
  isexpress: Numeric
  iszt: Numeric
  run_errands: Numeric
  /** The store that the courier comes to. */
  delivery_store_id: Numeric
  image: StoredFile[]
}

export type StoredGoods = Partial<GoodsForm>

export const fetchGoods = async (goods_id: string) => {
  const { data } = await app._getP<StoredGoods>('Goods/webGoodsInfo', { goods_id })
  const goods = withLists(expectRecord(data), 'sku', 'image')
  const [category_id, store_id] = [goods.category_id, goods.store_id].map(choicesOf)
  return { ...goods, category_id, store_id }
}

export const saveGoods = (goods: Record<string, unknown>, goods_id?: string) =>
  goods_id
    ? app._postP('Goods/webEditGoodsInfo', { ...goods, goods_id })
    : app._postP('Goods/addGoods', goods)
