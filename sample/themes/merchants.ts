import { kindOf, KINDS } from '../../src/components/goods/kinds.ts'
import { rewardVisit } from '../records/bargains.ts'
import type { Business } from '../records/businesses.ts'
import { isOnSale, type Goods } from '../records/goods.ts'
import { distanceTo, neighbourhoods } from '../records/places.ts'
import { picture } from '../pictures.ts'
import { cents, cheapestFirst, currentGoods } from '../prices.ts'
import type { Shop } from '../shop.ts'
import { pageOf, Refusal, themeMemory, type Routes, type Theme } from '../theme.ts'
import { drawPoster } from './posters.ts'
import { POPULAR } from './catalogue.ts'
import { TRADES } from './shops.ts'

const FACES = ['👩', '🧔', '👵', '👨‍🦱', '👧', '👩‍🦰'].map((face, index) =>
  picture(face, { width: 120, height: 120, tone: index * 60 }),
)

const findMerchant = (shop: Shop, id = '') => {
  const merchant = shop.businesses.find((one) => String(one.id) === id)
  if (!merchant) throw new Refusal('商家不存在或已下架', 2)
  return merchant
}

const goodsOf = (shop: Shop, { id }: Business) =>
  shop.goods
    .filter((listing) => isOnSale(listing) && listing.goods.bus_id === id)
    .map((one) => currentGoods(one))

const saving = ({ line_price: before, goods_price: now }: Goods) => cents(before) - cents(now)

/** How merchants sort what they sell; shelves without goods aren't there. */
const SHELVES: [name: string, holds: (goods: Goods) => boolean][] = [
  ['人气热卖', ({ goods_sales: sales }) => Number(sales) >= 1000],
  ['立省 10 元以上', (goods) => saving(goods) >= 1000],
  ['50 元以内', ({ goods_price: price }) => cents(price) <= 5000],
]

const toRow = ({ goods_id, goods_name, goods_image, goods_price, line_price }: Goods) => ({
  goods_id,
  goods_name,
  image: goods_image,
  goods_price,
  line_price,
})

const home: Routes = {
  'Business/businessDetails': (call) => {
    const { shop, params } = call
    const merchant = shop.businesses.find(({ id }) => String(id) === params.id)
    // Not everything is sold by a merchant.
    if (!merchant) return null
    const certificates = ['营业执照', '经营许可证'].map((text) => ({
      file_path: picture('📜', { width: 750, height: 1000, tone: 40, text }),
    }))
    return {
      ...merchant,
      user_image: FACES,
      is_bus_qual: merchant.id % 4 ? 1 : 0,
      quaimg: merchant.id % 2 ? certificates : [],
      goods_list: pageOf(goodsOf(shop, merchant).map(toRow), { ...params, listRow: '6' }),
      bargain_money: rewardVisit(call, params.group_id, 'shop'),
    }
  },
  'storeCat/getCategory': ({ shop, params }) => {
    const goods = goodsOf(shop, findMerchant(shop, params.bus_id))
    const shelves = SHELVES.map(([name, holds], index) => ({ id: index + 1, name, holds }))
    return shelves.filter(({ holds }) => goods.some(holds)).map(({ id, name }) => ({ id, name }))
  },
  'Business/getBusinessGoodsLists': ({ shop, params }) => {
    const [, holds = () => true] = SHELVES[Number(params.store_cat_id) - 1] ?? []
    const rows = goodsOf(shop, findMerchant(shop, params.bus_id)).filter(holds).map(toRow)
    return pageOf(rows, { ...params, listRow: params.list_rows })
  },
  'merchant.index/getQrcode': (call) => {
    const { id, name, describe, logo } = findMerchant(call.shop, call.params.bus_id)
    return drawPoster(call, {
      pictures: [logo],
      title: `${name}：${describe}`,
      page: `pages/subPages/store/index?bus_id=${id}`,
      entry: ['store', `bus_id=${id}`],
    })
  },
}

const slide = (motif: string, text: string, tone: number, link: string) => ({
  image: [{ file_path: picture(motif, { width: 750, height: 320, tone, text, banner: true }) }],
  link,
})

const introduction = (shop: Shop, merchant: Business) => ({
  logo: { file_path: merchant.logo },
  viewed: merchant.viewed,
  describe: merchant.describe,
  bgimg: { file_path: merchant.bgimg[0] },
  // The app names the price of the first choice.
  goods: (merchant.id % 3 ? goodsOf(shop, merchant).slice(0, 2) : []).map((goods) => ({
    ...goods,
    sku: cheapestFirst(goods.sku),
  })),
})

const DIRECTORY_PAGE = '5'

const ranking: Routes = {
  'Business/rotation': () => [
    slide('🍚', '本周好店：青禾小馆', 20, 'pages/subPages/store/index?bus_id=1'),
    slide('💐', '鲜花店里的春天', 340, 'pages/subPages/store/index?bus_id=6'),
  ],
  'sort.Sort/getBusinessSort': () =>
    Object.entries(TRADES).map(([sort_id, [sort_name, motif]]) => ({
      sort_id: Number(sort_id),
      sort_name,
      image: [{ file_path: picture(motif, { width: 160, height: 160, tone: Number(sort_id) * 36 }) }],
    })),
  'sort.Sort/getBusinessGoods': ({ shop, params }) => {
    const merchants = shop.businesses.filter(({ id }) => !params.sort_id || String(id) === params.sort_id)
    return pageOf(
      merchants.flatMap((merchant) => goodsOf(shop, merchant)),
      { ...params, listRow: '10' },
    )
  },
  'Business/businessList': (call) => {
    const { shop, params } = call
    const rows = shop.businesses.map((merchant) => ({
      id: merchant.id,
      name: merchant.name,
      ...introduction(shop, merchant),
      // The app shows the first.
      store: merchant.store
        .map((store) => ({ address: store.address, width: distanceTo(call, store) }))
        .sort((one, other) => Number(one.width) - Number(other.width)),
    }))
    return pageOf(rows, { ...params, listRow: DIRECTORY_PAGE })
  },
  'Business/storeList': (call) => {
    const { shop, params } = call
    const rows = shop.businesses.flatMap((merchant) =>
      merchant.store.map((store) => ({
        id: store.id,
        bus_id: merchant.id,
        name: store.name,
        address: store.address,
        width: distanceTo(call, store),
        business: introduction(shop, merchant),
      })),
    )
    rows.sort((one, other) => Number(one.width) - Number(other.width))
    return pageOf(rows, { ...params, listRow: DIRECTORY_PAGE })
  },
}

const DIRECTIONS = ['地铁口步行 3 分钟', '菜场对面', '小学旁，可停车', '公交站边上', '邻里中心旁']

const chainStores = [...neighbourhoods].map(([place, point], index) => {
  const photo = {
    file_path: picture(['🏪', '🛍️', '🧺'][index % 3], { width: 750, height: 360, tone: index * 29 }),
  }
  return {
    id: 701 + index,
    name: `Quenmar ${place}店`,
    address: `杭州市${place}路 ${index * 7 + 12} 号一层，${DIRECTIONS[index % DIRECTIONS.length]}`,
    ...point,
    image: index % 4 === 1 ? [] : [photo],
    store_image: [{ file: [photo] }],
  }
})

/** Films that somebody has begun to watch, by their file. */
export const chainVisits = themeMemory(() => [] as string[])

const FILMS = ['店长带你逛一圈', '本周新到的十样好物，从产地到货架只用了两天', '怎样挑一颗好西瓜']

const chain: Routes = {
  'businessstore/index/list': (call) => {
    const way = (store: (typeof chainStores)[number]) => Number(distanceTo(call, store))
    const rows = chainStores.map((store) => ({ ...store, distance: `${way(store).toFixed(1)}km` }))
    rows.sort((one, other) => way(one) - way(other))
    return pageOf(rows, { ...call.params, listRow: call.params.list_rows })
  },
  'businessstore/index/detail': ({ shop, params }) => {
    const store = chainStores.find(({ id }) => String(id) === params.store_id)
    if (!store) throw new Refusal('门店不存在或已下架', 2)
    const { id, name, address, image, store_image: more } = store
    const [photo] = [...image, ...more[0].file]
    const views = (file: number) => chainVisits(shop).filter((one) => one === String(file)).length
    return {
      name,
      store_introduce: `<p style="margin-bottom:10px"><img src="${photo.file_path}"></p><p>${name}在${address}。每天早上七点补货，卖不完的面包晚八点后半价。</p><p>会员可在店里自提网上的订单，免运费。</p>`,
      platform_name: 'Quenmar 官方',
      video:
        id % 5 === 4
          ? []
          : FILMS.map((remark, index) => {
              const file_id = id * 10 + index
              return {
                id: file_id,
                remark,
                file: [
                  {
                    file_path: '/sample/video.mp4',
                    file_id,
                    visit_num: 128 * (3 - index) + views(file_id),
                  },
                ],
              }
            }),
    }
  },
  'businessstore.index/visitAdd': ({ shop, params }) => {
    chainVisits(shop).push(params.file_id)
  },
}

const goodsPage = (id: unknown) => `pages/subPages/goods/index/index?goods_id=${String(id)}`
const MALL_LIST = `pages/subPages/category/listOnly?transport_type=${KINDS.online.type}`

const mall: Routes = {
  'goods/goodShopList': ({ shop, params }) => {
    const sent = shop.goods.filter((one) => isOnSale(one) && kindOf(one.goods) === KINDS.online)
    const rows = sent.slice(0, 4).map(({ goods: { goods_id: id, goods_name: name, image } }, index) => {
      const motif = new URLSearchParams(image[0].file_path.split('?')[1]).get('motif') ?? '🎁'
      const style = { width: 750, height: 360, tone: index * 80, text: name.split(' ')[0], banner: true }
      return { link: goodsPage(id), image: [{ file_path: picture(motif, style) }] }
    })
    return pageOf(rows, { ...params, listRow: params.list_rows })
  },
  'goods/goodShopHot': () => ({
    list: [
      [1, '🍵', '新茶', '71'],
      [1, '🌰', '山货', '72'],
      [2, '💐', '每周一花', '51'],
      [3, '🍯', '这个月大家都在买', POPULAR],
    ].map(([type, motif, text, list], index) => ({
      type,
      image: picture(String(motif), {
        width: [170, 170, 350, 350][index],
        height: type === 3 ? 315 : 150,
        tone: index * 70,
        text: String(text),
        banner: type !== 3,
      }),
      url: `${MALL_LIST}&list_type=${list}&title=${encodeURIComponent(String(text))}`,
    })),
  }),
}

export default {
  routes: { ...home, ...ranking, ...chain, ...mall },
  compose({ homeIcons }) {
    homeIcons.push(
      { sort: 12, title: '好店榜单', motif: '🏆', tone: 40, route: 'pages/subPages/goodshop/goodshop' },
      { sort: 10, title: '附近好店', motif: '🏪', tone: 160, route: 'pages/subPages/shopDetail/goodShop' },
      { sort: 14, title: '商城', motif: '🛍️', tone: 330, route: 'pages/subPages/category/onlineStore' },
      { sort: 46, title: 'Quenmar', motif: '🏬', tone: 100, route: 'pages/subPages/store/listOnly' },
    )
  },
} satisfies Theme
