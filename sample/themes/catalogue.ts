import { now } from '../clock.ts'
import { cents } from '../prices.ts'
import { ticketsOf } from '../records/attractions.ts'
import { createCityGoods } from '../records/cityGoods.ts'
import { isOnSale, type Goods } from '../records/goods.ts'
import { communityCategories } from '../records/communityGoods.ts'
import { CIRCLES, goodsNearby, isInCircle, sellersOf } from '../records/places.ts'
import { pageOf, type Call, type Routes, type Theme } from '../theme.ts'
import { isElsewhere } from './areas.ts'
import { inPoints } from './points.ts'

/** The first digit of a category's id is the category above it. */
const CATEGORIES: [name: string, ...children: string[]][] = [
  ['美食', '面饭小吃', '咖啡甜品'],
  ['酒店', '酒店民宿'],
  ['游玩', '景点门票', '周边一日游'],
  ['丽人', '美发', '美容美甲'],
  ['鲜花', '花束', '绿植'],
  ['运动手作', '运动健身', '手作体验'],
  ['茶与山货', '茶叶', '山货特产'],
  ['到家服务', '保洁洗护', '充值卡券'],
]

export const categories = CATEGORIES.map(([name, ...children], index) => ({
  category_id: String(index + 1),
  name,
  child: children.map((child, place) => ({ category_id: `${index + 1}${place + 1}`, name: child })),
  link_type: 1,
  link: null,
}))

/** Its own category, or one below it. */
export const isIn = (goods: Goods, category = '') =>
  goods.goods_category?.some(({ category_id: id }) => String(id).startsWith(category === '0' ? '' : category))

const speaksOf = (text: string, word = '') => text.toLowerCase().includes(word.trim().toLowerCase())

/** Its flash sale is over or still to come: until then it is sold like others. */
const isWaiting = ({ sale_type: sale, start_time: from, end_time: to }: Goods) =>
  sale === 1 && (now() < Number(from) || now() >= Number(to))

/** A `list_type` is the id of a category, or this. */
export const POPULAR = 'popular'

const findGoods = (call: Call) => {
  const { shop, params } = call
  const {
    list_type: list,
    category_id: category = list === POPULAR ? '' : list,
    search,
    circle_id: circle,
    transport_type: way,
    attraction_id: spot,
  } = params
  const rows = shop.goods
    .filter(isOnSale)
    .filter((listing) => !circle || sellersOf(shop, listing).some((store) => isInCircle(store, circle)))
    .map((listing) => goodsNearby(call, listing))
    .filter((goods) => isIn(goods, category))
    .filter(({ goods_name: name, selling_point: point = '' }) => speaksOf(`${name} ${point}`, search))
    .filter(({ transport_type: own }) => !way || String(own) === way)
    .filter(({ goods_id: id }) => !spot || ticketsOf(shop, spot).includes(Number(id)))
  if (list === POPULAR) rows.sort((one, other) => Number(other.goods_sales) - Number(one.goods_sales))
  if (params.newest === '1') rows.sort((one, other) => Number(other.goods_id) - Number(one.goods_id))
  if (params.isNeibor === '1') rows.sort((one, other) => Number(one.width) - Number(other.width))
  return params.is_integral === '1' ? inPoints(rows) : rows
}

const findShops = ({ shop, params }: Call) =>
  shop.businesses
    .filter(({ id, name, describe }) => {
      const goods = shop.goods.filter((listing) => isOnSale(listing) && listing.goods.bus_id === id)
      return speaksOf([name, describe, ...goods.map((one) => one.goods.goods_name)].join(' '), params.search)
    })
    .map(({ id, name, logo, store: [first], viewed }) => ({
      id,
      name,
      viewed,
      address: first?.address,
      logo: { file_path: logo },
    }))

/** Categories, circles and the goods that can be found by them or by a word. */
const routes: Routes = {
  'Category/getCateList': (call) => {
    if (call.params.isCgp) return communityCategories
    return isElsewhere(call) ? categories.slice(-2) : categories
  },
  'circle.Businesscircle/getBusinessCircle': () =>
    CIRCLES.map((circle_name, index) => ({ circle_id: index + 1, circle_name })),
  'goods/lists': (call) => {
    const { params } = call
    const size = params.list_rows ?? params.listRow ?? '20'
    const rows: unknown[] = params.type === 'business' ? findShops(call) : findGoods(call)
    return { list: pageOf(rows, { ...params, listRow: size }) }
  },
  'goods/fastGoodsLists': (call) => {
    const rows = findGoods(call).sort(
      (one, other) => Number(other.is_shopping_cart) - Number(one.is_shopping_cart),
    )
    return pageOf(
      rows.map((goods) => ({
        ...goods,
        ...(isWaiting(goods) && { sale_type: 0 }),
        has_sale: goods.sku.every(({ stock_num: stock }) => cents(stock) <= 0) ? 1 : 0,
      })),
      { ...call.params, listRow: '10' },
    )
  },
}

export default {
  routes,
  compose(shop) {
    shop.goods.push(...createCityGoods())
    shop.homeIcons.push(
      { sort: 48, title: '全部分类', motif: '🗂️', tone: 150, route: 'pages/subPages/category/index' },
      { sort: 50, title: '快速下单', motif: '🛒', tone: 340, route: 'pages/subPages/category/second' },
    )
  },
} satisfies Theme
