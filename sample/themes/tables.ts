import { findTable, tableMemory } from '../records/tables.ts'
import { isSold } from '../records/goods.ts'
import { needCount } from '../records/orderLines.ts'
import type { Dish } from '../records/tableMenu.ts'
import { needUser, Refusal, type Call, type Routes, type Theme } from '../theme.ts'

const scannedTable = ({ shop, params }: Call) => {
  const table = findTable(shop, params.id)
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
  'matter.index/checkMatter': scannedTable,
  'matter.index/goodsCate': (call) => {
    scannedTable(call)
    return tableMemory(call.shop).chapters
  },
  'matter.index/goodsList': ({ shop, params }) =>
    tableMemory(shop)
      .dishes.filter((dish) => isSold(dish) && String(dish.chapter) === params.category_id)
      .map(menuRow),
  /** The diner's whole order: what an earlier one has left in the cart goes. */
  'matter.index/cartAdd': (call) => {
    const { user_id } = needUser(call)
    const { shop, params } = call
    const cart = `store_scan ${params.store_id}`
    const lines = (params.goods_data ?? '').split('|').map((entry) => {
      const [sku, amount] = entry.split(',')
      const dish = tableMemory(shop).dishes.find(({ skuIds }) => Object.values(skuIds).includes(sku))
      if (!dish) throw new Refusal('菜品已下架，请重新选择')
      const count = needCount(Number(amount))
      if (dish.limit && count > dish.limit)
        throw new Refusal(`${dish.goods.goods_name}每单限点 ${dish.limit} 份`)
      const [goods_sku_id] = Object.entries(dish.skuIds).find(([, id]) => id === sku)!
      return { user_id, goods_id: String(dish.goods.goods_id), goods_sku_id, count, cart }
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
