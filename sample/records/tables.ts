import type { Shop } from '../shop.ts'
import { Refusal, themeMemory } from '../theme.ts'
import type { Store } from './businesses.ts'
import { createTableMenu } from './tableMenu.ts'

const CAFE_TABLES = [
  '1 号 靠窗',
  '2 号',
  '3 号 & 4 号 拼桌',
  ...['5', '6', '7', '8', '9'].map((name) => `${name} 号`),
  '吧台',
]

/** The restaurant's first store takes orders at its tables; other merchants have given their tables codes too. */
export const tableMemory = themeMemory((shop) => {
  const [restaurant, cafe] = shop.businesses
  const regions = [
    { id: 1, store: restaurant.store[0], name: '大堂', desks: ['A1 靠窗', 'A2'] },
    { id: 2, store: restaurant.store[0], name: '包间和露台', desks: ['B1 包间“听雨”', 'C7 露台'] },
    { id: 3, store: cafe.store[0], name: '一楼', desks: CAFE_TABLES },
    { id: 4, store: cafe.store[0], name: '二楼', desks: ['长桌', '沙发'] },
    { id: 5, store: cafe.store[0], name: '湖边露台', desks: [] },
    { id: 6, store: cafe.store[1], name: '店内', desks: ['1 号', '2 号'] },
  ]
  const tables = regions.flatMap(({ id, store, desks }) => desks.map((desk) => tableOf(store, id, desk)))
  return {
    ...createTableMenu(),
    regions: regions.map(({ id, store, name }) => ({ id, name, business_store_id: store.id })),
    tables: tables.map((table, index) => ({
      ...table,
      id: 11 + index,
      update_time: `2026-11-${20 + (index >> 1)} 1${index % 8}:${20 + index}`,
    })),
  }
})

export const tableOf = (store: Store, region_id: number, desk: string) => ({
  id: 0,
  desk,
  region_id,
  business_store_id: store.id,
  update_time: '',
  store_id: store.id,
  business_store_name: store.name,
})

export type Table = ReturnType<typeof tableOf>

/** Whose code the diner has scanned. */
export const findTable = (shop: Shop, id: unknown) => {
  const table = tableMemory(shop).tables.find((one) => String(one.id) === String(id))
  if (!table) throw new Refusal('没有找到这张餐桌，请重新扫码')
  return table
}
