import { dayOf, MINUTE, now } from '../clock.ts'
import { createMenus, START_PRICE } from '../records/deliveryMenu.ts'
import { createStore, type Business, type Store } from '../records/businesses.ts'
import type { Coupon } from '../records/coupons.ts'
import { findListing, isOnSale, type Goods, type Listing } from '../records/goods.ts'
import { CLUB_CARD } from '../records/membership.ts'
import { reviewMemory } from '../records/reviews.ts'
import { circleOf, distanceTo, isInCircle, neighbourhoods, sellersOf } from '../records/places.ts'
import { currentGoods, lowest } from '../prices.ts'
import { pageOf, Refusal, themeMemory, type Call, type Routes, type Theme } from '../theme.ts'
import { picture } from '../pictures.ts'
import type { Shop } from '../shop.ts'

/** Each merchant's trade, by its id; the ranking of shops has a chip for each. */
export const TRADES: Record<number, [name: string, motif: string]> = {
  1: ['杭帮菜', '🍚'],
  2: ['咖啡茶饮', '☕'],
  3: ['酒店', '🏨'],
  4: ['景点游船', '⛵'],
  5: ['美发', '💇'],
  6: ['鲜花', '💐'],
  7: ['山货特产', '🌰'],
  8: ['手作', '🏺'],
  9: ['运动', '🏊'],
  10: ['到家服务', '🧹'],
}

const LABELS = ['口碑店', '', '人气王', '', '新店']
const SCORES = ['4.5', '4', '3.5', '5', '4.8', '3.2']

export const shopMemory = themeMemory(() => ({
  menus: createMenus(),
  /** Stores that deliver, but not at this hour. */
  resting: new Set([304]),
}))

const storesOf = (shop: Shop) => shop.businesses.flatMap(({ store }) => store)

const findStore = ({ shop, params }: Call) => {
  const store = storesOf(shop).find(({ id }) => String(id) === params.store_id)
  if (!store) throw new Refusal('门店不存在或已下架', 2)
  return store
}

const merchantOf = (shop: Shop, { bus_id: id }: Store) => shop.businesses.find((one) => one.id === id)!

/** "青禾小馆·武林店" is the store "武林店". */
const ownName = ({ name }: Store) => name.split('·').at(-1)!

const tradeOf = ({ id, trade }: Business) => trade ?? TRADES[id] ?? ['生活服务', '🏬']

/** What people usually spend: half of the merchant's goods cost more. */
const spendingAt = ({ goods }: Shop, { id }: Business) => {
  const prices = goods
    .filter((one) => isOnSale(one) && one.goods.bus_id === id)
    .map((one) => Number(one.goods.goods_price))
    .sort((one, other) => one - other)
  return Math.round(prices[Math.floor(prices.length / 2)] ?? 0)
}

/** Its hours were written for the day on which the shop opened. */
export const isOpenNow = (shop: Shop, { id, time, start_time, end_time }: Store) => {
  if (shopMemory(shop).resting.has(id)) return false
  const hour = now() - dayOf()
  const ranges = time.length ? time.map(([from, to]) => [from / 1000, to / 1000]) : [[start_time, end_time]]
  return ranges.some(([from, to]) => hour >= from - dayOf(from) && hour < to - dayOf(to) + MINUTE)
}

/** What a coupon of the shop takes off there too. */
const offerOf = (coupon?: Coupon) => {
  if (coupon?.coupon_type === 10) return `领券满 ${coupon.rule_min_money} 减 ${coupon.reduce_price}`
  return coupon?.coupon_type === 20 ? `领券享 ${coupon.discount} 折` : ''
}

const rankedStore = (call: Call, store: Store) => {
  const { shop } = call
  const merchant = merchantOf(shop, store)
  const [trade, motif] = tradeOf(merchant)
  const { id } = store
  return {
    id,
    bus_id: merchant.id,
    business_name: merchant.name,
    name: ownName(store),
    quaimg: [{ file_path: picture(motif, { width: 360, height: 360, tone: (id * 53) % 360 }) }],
    store_label: LABELS[id % LABELS.length],
    store_score: SCORES[id % SCORES.length],
    per_capita: spendingAt(shop, merchant) + merchant.store.indexOf(store) * 2,
    width: distanceTo(call, store),
    sort_name: trade,
    circle_name: circleOf(store).circle_name,
    week: shopMemory(shop).resting.has(id) ? 0 : 1,
    store_introduce: merchant.describe,
    dis_info: offerOf(shop.coupons[id % 5]),
  }
}

/** In a circle, of a trade, near or by taste: the ranking and "more stores" ask the same way. */
const rankStores = (call: Call) => {
  const { shop, params } = call
  const { circle_id: circle, sort_id: trade, isNeibor: near, filter } = params
  const rows = storesOf(shop)
    .filter((store) => !circle || isInCircle(store, circle))
    .filter(({ bus_id: merchant }) => !trade || String(merchant) === trade)
    .map((store) => rankedStore(call, store))
  const by = (value: (row: (typeof rows)[number]) => number) =>
    rows.sort((one, other) => value(one) - value(other))
  if (near === '1') by(({ width }) => Number(width))
  if (filter === 'favourable') by(({ store_score: score }) => -Number(score))
  if (filter === 'asc') by(({ per_capita: price }) => -price)
  if (filter === 'desc') by(({ per_capita: price }) => price)
  return filter === 'work' ? rows.filter(({ week }) => week === 1) : rows
}

const goodsOf = (shop: Shop, isMeant: (goods: Goods) => boolean) =>
  shop.goods.filter((listing) => isOnSale(listing) && isMeant(listing.goods)).map((one) => currentGoods(one))

const isDelivering = (shop: Shop, { id }: Store) => id in shopMemory(shop).menus

/** Kind, start, end and price of what a goods item takes part in. */
const activityOf = (listing: Listing) => {
  const { more, salePrices = [] } = listing
  const { spike_id, start_time, end_time } = currentGoods(listing)
  if (Number(spike_id) > 0) return [1, start_time, end_time, lowest(salePrices.filter(Boolean))]
  const { groupData: group, bargain_data: bargain } = more
  if (group) return [2, group.stime, group.etime, group.groups_price]
  return bargain && [4, bargain.start_time, bargain.end_time, bargain.low_price]
}

const activitiesOf = (listings: Listing[]) =>
  listings.flatMap((listing) => {
    const activity = activityOf(listing)
    if (!activity) return []
    const [sale_type, start_time, end_time, activity_price] = activity
    const { goods_id, goods_name, image, sku } = listing.goods
    return {
      goods_id,
      goods_name,
      image,
      sku,
      sale_type,
      activity_time: { start_time, end_time },
      activity_price,
    }
  })

/** What others like, near a circle; a row may have lost its goods. */
const likedGoods = (shop: Shop, circle = 0) => {
  const rows = shop.goods.filter(
    (listing) =>
      isOnSale(listing) &&
      listing.goods.goods_category?.length &&
      (!circle || sellersOf(shop, listing).some((store) => isInCircle(store, circle))),
  )
  return rows.slice(0, 7).map((listing, index) => (index === 5 ? {} : { goods: currentGoods(listing) }))
}

const detailOf = (call: Call) => {
  const { shop } = call
  const store = findStore(call)
  const merchant = merchantOf(shop, store)
  const { id, address, lat, lng, mobile, time, start_time, end_time } = store
  const delivers = isDelivering(shop, store)
  const offered = shop.goods.filter((listing) => isOnSale(listing) && listing.goods.bus_id === merchant.id)
  const reviews = reviewMemory(shop).reviews.filter((one) => one.goods.bus_id === merchant.id)
  const { quaimg, ...ranked } = rankedStore(call, store)
  const [, motif] = tradeOf(merchant)
  const photo = (signs: string, tone: number) => ({
    file: [{ file_path: picture(signs, { width: 750, height: 472, tone }) }],
  })
  return {
    ...ranked,
    address,
    lat,
    lng,
    mobile,
    width: ranked.width,
    week_time: isOpenNow(shop, store) ? 1 : 0,
    time: time.length ? time : [[start_time * 1000, end_time * 1000]],
    quaimg: [photo(motif, 30), photo(`${motif}🪴`, 120), photo(`🏠${motif}`, 210)],
    image: quaimg[0],
    store_label_arr: store.labels ?? [],
    detailed_address: '',
    /** Runs along the top of the table menu. */
    describe: `${merchant.describe}，今天的菜单以店内供应为准，过敏请提前告诉服务员。`,
    video: id % 3 === 1 ? { file_path: '/sample/video.mp4' } : null,
    bus_qual: {
      is_bus_qual: 1,
      quaimg: [
        { image: { file_path: picture('📜', { width: 750, height: 1000, tone: 40, text: '营业执照' }) } },
        { image: { file_path: picture('✅', { width: 750, height: 1000, tone: 150, text: '经营许可证' }) } },
      ],
    },
    community: {
      headimg: [{ file_path: picture(motif, { width: 120, height: 120, tone: 20 }) }],
      title: `${merchant.name}福利群`,
      des: '每周二发券，新品先知道',
      mobile,
    },
    is_payOnline_open: 1,
    pay_online_business_id: merchant.id,
    content: `<p>${merchant.describe}。</p><p>开业至今，店里的人没怎么换过，有事直接找店长。</p>`,
    activGoods: delivers ? [] : activitiesOf(offered),
    comment_data: reviews.slice(0, 1),
    total_comment: reviews.length,
    member_Info: { is_open: '1', card_title: CLUB_CARD },
    is_like: 1,
    like: likedGoods(shop),
    bus_store: rankStores({ ...call, params: { isNeibor: '1' } })
      .filter((one) => one.id !== id)
      .slice(0, 4),
    type: delivers ? 2 : 1,
    start_price: delivers ? START_PRICE : '',
  }
}

const STORE_PAGE = '4'

const goodsOfStore = (call: Call) => {
  const { shop, params } = call
  const store = findStore(call)
  if (call.isPost) {
    const rows = isDelivering(shop, store)
      ? []
      : goodsOf(shop, ({ bus_id: merchant }) => merchant === store.bus_id)
    return pageOf(
      rows.map((goods) => ({ ...goods, id: goods.goods_id })),
      { ...params, listRow: STORE_PAGE },
    )
  }
  const menu = shopMemory(shop).menus[store.id] ?? []
  const category = params.category_id === '0' ? '' : params.category_id
  const dishes = menu
    .filter(({ category_id: id }) => !category || String(id) === category)
    .flatMap(({ dishes: own }) => own.map((dish) => currentGoods(dish)))
  // What is offered elsewhere too, and sends people here when it costs too little to be brought alone.
  const others = goodsOf(
    shop,
    ({ delivery_store_id: from, goods_category: own }) =>
      from === store.id && (!category || String(own?.[0]?.category_id) === category),
  )
  return pageOf([...others, ...dishes], { ...params, listRow: params.list_row })
}

const routes: Routes = {
  'Business/storeDetail': detailOf,
  'Business/activityGoods': goodsOfStore,
  'Business/getBusinessCate': (call) => {
    const menu = shopMemory(call.shop).menus[findStore(call).id] ?? []
    return [{ category_id: 0, name: '全部' }, ...menu.map(({ category_id, name }) => ({ category_id, name }))]
  },
  'Business/likeCircle': ({ shop, params }) => likedGoods(shop, Number(params.circle_id)),
  'Business/storeInfo': (call) => pageOf(rankStores(call), { ...call.params, listRow: '10' }),
  'Goods/goodsSku': (call) => {
    const { goods, more } = findListing(call, call.params.goods_id)
    const { goods_id } = goods
    return { goods_id, skuData: more.specData ?? [], sku: goods.sku.map((sku) => ({ ...sku, goods_id })) }
  },
}

export default {
  routes,
  compose(shop) {
    const chapters = Object.values(shopMemory(shop).menus).flat()
    shop.goods.push(...chapters.flatMap(({ dishes }) => dishes))
  },
  history(shop) {
    const merchant = shop.businesses.find(({ id }) => id === 7)!
    // The mountain goods can be fetched all over the city.
    const points = [...neighbourhoods].map(([place, point], index) =>
      createStore({
        ...point,
        bus_id: 7,
        name: `山里人家·${place}自提点`,
        mobile: `0571-8600${2100 + index}`,
        address: `${place}街道邻里中心 ${1 + (index % 3)} 楼`,
      }),
    )
    merchant.store.push(...points)
  },
} satisfies Theme
