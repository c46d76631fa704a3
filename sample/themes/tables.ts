import type { Store } from '../records/businesses.ts'
import type { Order } from '../records/orders.ts'
import { createTableMenu, type Dish } from '../records/tableMenu.ts'
import type { Shop } from '../shop.ts'
import { needUser, Refusal, themeMemory, type Call, type Routes, type Theme } from '../theme.ts'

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

/** Where the dishes of an order are eaten. */
export const tableOfOrder = (shop: Shop, { asked }: Pick<Order, 'asked'>) =>
  asked.cart_type === 'store_scan'
    ? tableMemory(shop).tables.find(({ id }) => String(id) === asked.matter_id)
    : undefined

const findTable = ({ shop, params }: Call) => {
  const table = tableMemory(shop).tables.find(({ id }) => String(id) === params.id)
  if (!table) throw new Refusal('没有找到这张餐桌，请重新扫码')
  const isRestaurant = shop.businesses[0].store.some(({ id }) => id === table.store_id)
  if (!isRestaurant) throw new Refusal('这家店还没有上线扫码点餐')
  return table
}

/** The chooser of the menu wants a tree, written as text. */
const treeOf = (specs: Record<string, string[]>) => ({
  spec: Object.entries(specs).map(([spec_item, values], group) => ({
    spec_item,
    desc: spec_item === '份量' ? '小份约一人食' : '',
    spec_item_list: values.map((spec_title, index) => ({ id: group * 10 + index, spec_title, spec_show: 0 })),
  })),
})

const menuRow = ({ goods, specs, skuIds, limit }: Dish) => ({
  goods_id: goods.goods_id,
  goods_name: goods.goods_name,
  selling_point: goods.selling_point,
  goods_price: goods.goods_price,
  images_path: goods.goods_image,
  transport_type: goods.transport_type,
  is_many_sku: specs ? 1 : 0,
  skuData: specs ? JSON.stringify(treeOf(specs)) : '',
  limit_num: limit,
  goods_sku_id: specs ? '' : skuIds[''],
})

const routes: Routes = {
  'matter.index/checkMatter': findTable,
  'matter.index/goodsCate': (call) => {
    findTable(call)
    return tableMemory(call.shop).chapters
  },
  'matter.index/goodsList': ({ shop, params }) =>
    tableMemory(shop)
      .dishes.filter(({ chapter }) => String(chapter) === params.category_id)
      .map(menuRow),
  /** The diner's whole order: what an earlier one has left in the cart goes. */
  'matter.index/cartAdd': (call) => {
    const { user_id } = needUser(call)
    const { shop, params } = call
    const cart = `store_scan ${params.store_id}`
    const lines = (params.goods_data ?? '').split('|').map((entry) => {
      const [sku, count] = entry.split(',')
      const dish = tableMemory(shop).dishes.find(({ skuIds }) => Object.values(skuIds).includes(sku))
      if (!dish) throw new Refusal('菜品已下架，请重新选择')
      const [goods_sku_id] = Object.entries(dish.skuIds).find(([, id]) => id === sku)!
      return { user_id, goods_id: String(dish.goods.goods_id), goods_sku_id, count: Number(count), cart }
    })
    shop.cart = [...shop.cart.filter((line) => line.user_id !== user_id || line.cart !== cart), ...lines]
    return { cart_indexes: lines.map(({ goods_id, goods_sku_id }) => `${goods_id}_${goods_sku_id}`) }
  },
}

export default {
  routes,
  compose(shop) {
    const { dishes } = tableMemory(shop)
    // The kitchen's numbers stand beside the shop's own.
    for (const { goods, skuIds } of dishes)
      goods.sku = goods.sku.map((sku) => ({ ...sku, goods_sku_id: skuIds[sku.spec_sku_id] }))
    shop.goods.push(...dishes)
    shop.homeIcons.push({
      sort: 18,
      title: '扫码点餐',
      motif: '🍽️',
      tone: 20,
      route: 'pages/subPages/goods/qrorder/qrorder?tid=11',
    })
  },
} satisfies Theme
