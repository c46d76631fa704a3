import { ALL_KINDS, kindOf } from '../../src/components/goods/kinds.ts'
import { DAY, HOUR, MINUTE, minuteText, now } from '../clock.ts'
import { payFor } from '../payments.ts'
import { cents, money } from '../prices.ts'
import { createGoods, findListing, type Goods, type Listing } from '../records/goods.ts'
import { isReviewed } from '../records/operator.ts'
import { sellersOf } from '../records/places.ts'
import type { Shop } from '../shop.ts'
import {
  Done,
  needUser,
  once,
  pageOf,
  Refusal,
  sentList,
  themeMemory,
  type Call,
  type Theme,
} from '../theme.ts'
import { backOffice, merchantOf, needPost, postsOf, storesInSight } from './backOffice.ts'
import { categories } from './catalogue.ts'

interface Room {
  apply_id: number
  user_id: number
  bus_id: number
  type: number
  apply_user_name: string
  notes: string
  start_time: string
  end_time: string
  status: number
  pay_price: string
  pay_status: number
  /** Unix seconds. */
  paid?: number
}

/** What only the merchant sees of a goods item. */
interface Care {
  /** 1 approved, 2 under review, 3 refused. */
  status: number
  delivery_id: string
  delivery_store_id: string
  /** As it was typed. */
  content: string
}

const DELETED = 30
const LIVE = { open_pay: 1, live_room_cost: '50.00', live_actor_cost: '30.00' }
const TEMPLATES = ['省内满 99 元包邮', '大件满 99 元包邮', '冷链满 99 元包邮']

const GOODS_TYPES = ALL_KINDS.filter(({ merchantsSell }) => merchantsSell).map(({ type, title }) => ({
  transport_type: type,
  name: title,
}))

export const memory = themeMemory(() => ({ rooms: [] as Room[], care: new Map<unknown, Care>() }))

const sellerIds = (shop: Shop, listing: Listing) => sellersOf(shop, listing).map(({ id }) => String(id))

const careOf = (shop: Shop, listing: Listing) => {
  const { care } = memory(shop)
  const { goods_id, isexpress, run_errands, selling_point: content = '' } = listing.goods
  const known = care.get(goods_id) ?? {
    status: 1,
    content,
    delivery_id: isexpress ? '1' : '',
    delivery_store_id: run_errands ? sellerIds(shop, listing)[0] : '',
  }
  care.set(goods_id, known)
  return known
}

// --- Live rooms ------------------------------------------------------------------------------------------

const merchantsOf = ({ shop, user }: Call) =>
  postsOf(shop, needUser({ user }).user_id)
    .filter(({ type }) => type)
    .map(({ bus_id }) => merchantOf(shop, bus_id))

const applyForRoom = (call: Call) => {
  const { params, shop, user } = call
  const merchant = merchantsOf(call).find(({ id }) => String(id) === params.bus_id)
  if (!merchant) throw new Refusal('请选择店铺')
  const [start, end] = [Number(params.start_time) / 1000, Number(params.end_time) / 1000]
  if (!(start >= now() + 10 * MINUTE)) throw new Refusal('开播时间需要在当前时间的10分钟后')
  if (!(end - start >= 30 * MINUTE)) throw new Refusal('直播时间不能少于30分钟')
  if (end - start > 12 * HOUR) throw new Refusal('直播时间不能超过12个小时')
  const { rooms } = memory(shop)
  const type = Number(params.type)
  rooms.unshift({
    apply_id: 4001 + rooms.length,
    user_id: needUser({ user }).user_id,
    bus_id: merchant.id,
    type,
    apply_user_name: params.apply_user_name,
    notes: params.notes,
    status: 2,
    pay_status: 10,
    start_time: minuteText(start),
    end_time: minuteText(end),
    pay_price: money(cents(LIVE.live_room_cost) + (type === 1 ? cents(LIVE.live_actor_cost) : 0)),
  })
  return { apply_id: rooms[0].apply_id }
}

const payForRoom = once((call) => {
  const room = memory(call.shop).rooms.find(({ apply_id: id }) => String(id) === call.params.apply_id)
  if (room?.user_id !== needUser(call).user_id) throw new Refusal('申请不存在')
  if (room.pay_status !== 10) throw new Refusal('该申请已付款')
  return payFor(call, cents(room.pay_price), '直播间申请', () => {
    if (room.pay_status !== 10) throw new Refusal('该申请已付款')
    room.pay_status = 20
    room.paid = now()
  })
})

const roomsOf = (call: Call) => {
  const { shop, params } = call
  for (const room of memory(shop).rooms)
    if (room.status === 2 && room.paid && isReviewed(room.paid)) room.status = 1
  const merchant = merchantsOf(call).find(({ id }) => String(id) === params.bus_id)
  const rows = memory(shop)
    .rooms.filter(({ bus_id }) => bus_id === merchant?.id)
    .map((room) => ({ ...room, name: merchant?.name, file_path: merchant?.logo }))
  return { data: pageOf(rows, { ...params, listRow: params.size }) }
}

// --- Goods -----------------------------------------------------------------------------------------------

const isSoldOut = ({ sku }: Goods) => sku.every(({ stock_num: stock }) => Number(stock) <= 0)

const listGoods = (call: Call) => {
  const { shop, params } = call
  const { goods_status: state, has_sale, goods_name: word = '' } = params
  const post = needPost(call)
  const stores = storesInSight(call, post, params.store_id).map(({ id }) => String(id))
  const rows = shop.goods
    .filter(({ goods }) => goods.bus_id === post.bus_id && goods.goods_status !== DELETED)
    .filter((listing) => sellerIds(shop, listing).some((id) => stores.includes(id)))
    .filter(({ goods }) => has_sale !== '1' || isSoldOut(goods))
    .filter(({ goods }) => !Number(state) || String(goods.goods_status) === state)
    .filter(({ goods }) => goods.goods_name.includes(word))
    .sort((one, other) => Number(other.goods.goods_id) - Number(one.goods.goods_id))
    .map((listing) => {
      const { goods_id, goods_sales, sku } = listing.goods
      const goods = { ...listing.goods, sku: [{ ...sku[0], goods_sales }] }
      return { goods_id, status: careOf(shop, listing).status, goods }
    })
  return pageOf(rows, params)
}

/** The goods of a merchant for whom the person works. */
const ownListing = (call: Call) => {
  const listing = findListing(call, call.params.goods_id)
  if (listing.goods.goods_status === DELETED) throw new Refusal('商品不存在或已删除')
  needPost(call, String(listing.goods.bus_id))
  return listing
}

const escape = (text: string) => text.replace(/[&<>]/g, (sign) => `&#${sign.charCodeAt(0)};`)

/** Dishes are left out of the lists of the whole city, but the editor wants a category for everything. */
const DISHES = ['1']

const isDish = ({ shop }: Call, listing: Listing) =>
  !listing.goods.goods_category?.length && shop.goods.includes(listing)

const categoriesSent = (call: Call, listing: Listing) => {
  const sent = call.params.category_id && sentList<string>(call.params.category_id)
  if (!sent || (isDish(call, listing) && String(sent) === String(DISHES))) return listing.goods.goods_category
  return sent.map((category_id) => ({ category_id }))
}

const saveGoods = (call: Call, listing: Listing) => {
  const { params, shop } = call
  const { goods } = listing
  // What is not sent stays as it was.
  const priced = params.sku ? sentList<Goods['sku'][number]>(params.sku) : goods.sku
  const isSound = ({ goods_price: price, stock_num: stock }: Goods['sku'][number]) =>
    Number(price) >= 0 && Number(stock) >= 0 && Number.isInteger(Number(stock))
  if (!priced.length || !priced.every(isSound)) throw new Refusal('请输入正确的价格和库存')
  const sku = priced.map((one) => ({
    ...one,
    goods_price: money(cents(one.goods_price)),
    line_price: money(cents(one.line_price)),
  }))
  const figures = createGoods({ sku })
  const { goods_price, line_price, goods_min_price, sku_count, stock_num, has_sale } = figures
  const image = params.image ? sentList<Goods['image'][number]>(params.image) : goods.image
  const switchOf = (name: 'isexpress' | 'iszt' | 'run_errands') => Number(params[name] ?? goods[name])
  const care = careOf(shop, listing)
  const { content = care.content, selling_point = goods.selling_point } = params
  const changed: Partial<Goods> = {
    goods_name: params.goods_name ?? goods.goods_name,
    selling_point,
    image,
    goods_image: image[0]?.file_path,
    sku,
    goods_price,
    line_price,
    goods_min_price,
    sku_count,
    stock_num,
    has_sale,
    isexpress: switchOf('isexpress'),
    iszt: switchOf('iszt'),
    run_errands: switchOf('run_errands'),
    goods_category: categoriesSent(call, listing),
  }
  Object.assign(goods, changed)
  const { delivery_id = care.delivery_id, delivery_store_id = care.delivery_store_id } = params
  if (content !== care.content) {
    goods.content = content && `<p>${escape(content).replaceAll('\n', '<br>')}</p>`
  }
  care.content = content
  care.delivery_id = delivery_id
  care.delivery_store_id = delivery_store_id
  if (params.store_id) listing.stores = sentList(params.store_id).map(String)
  return new Done('保存成功')
}

const addGoods = (call: Call) => {
  const { bus_id } = needPost(call)
  const type = Number(call.params.transport_type)
  const goods = createGoods({
    bus_id,
    transport_type: type,
    is_shopping_cart: kindOf(call.params).sending === 'chosen' ? 1 : 0,
    goods_sales: 0,
  })
  const listing: Listing = { goods, more: {} }
  const answer = saveGoods(call, listing)
  call.shop.goods.push(listing)
  return answer
}

const editedGoods = (call: Call) => {
  const listing = ownListing(call)
  const { goods } = listing
  return {
    ...goods,
    ...careOf(call.shop, listing),
    store_id: sellerIds(call.shop, listing),
    category_id: String(
      isDish(call, listing) ? DISHES : (goods.goods_category ?? []).map(({ category_id: id }) => id),
    ),
    image: goods.image.map((file, index) => ({ id: index + 1, ...file })),
  }
}

/** What a merchant sells, and the live rooms it asks for. */
export default {
  routes: {
    'live.live/getSomeInfo': (call) => ({
      set: LIVE,
      store: merchantsOf(call).map(({ id, name }) => ({ bus_id: id, name })),
    }),
    'live.live/liveRoomApplySave': applyForRoom,
    'live.live/liveApplyDoOrder': payForRoom,
    'live.live/getMyApplyLiveRoom': roomsOf,
    'Goods/goodsList': listGoods,
    'Goods/deleteGodos': (call) => {
      ownListing(call).goods.goods_status = DELETED
      return new Done('删除成功')
    },
    'Goods/goodsType': () => GOODS_TYPES,
    'Goods/categoryIndex': () => categories,
    'Goods/getStore': (call) =>
      merchantOf(call.shop, needPost(call).bus_id).store.map(({ id, name }) => ({
        id,
        name: name.split('·').at(-1),
      })),
    'Setting/goodsDeliveryAll': () => TEMPLATES.map((name, index) => ({ id: index + 1, name })),
    'Goods/webGoodsInfo': editedGoods,
    'Goods/webEditGoodsInfo': (call) => saveGoods(call, ownListing(call)),
    'Goods/addGoods': addGoods,
  },
  compose(shop) {
    const { menu } = backOffice(shop)
    const [, cafe] = shop.businesses
    const add = (status: number, given: Parameters<typeof createGoods>[0]) => {
      const goods = createGoods({
        bus_id: cafe.id,
        goods_status: 20,
        goods_category: [{ category_id: 12 }],
        ...given,
      })
      const listing: Listing = { goods, more: {} }
      shop.goods.push(listing)
      careOf(shop, listing).status = status
    }
    add(2, {
      goods_name: '圣诞限定 肉桂橙香热拿铁',
      motifs: ['☕🍊', '🍊'],
      goods_price: '26.00',
      goods_sales: 0,
    })
    add(3, {
      goods_name: '跨年夜 咖啡师体验课',
      motifs: ['☕🎆', '🎆'],
      goods_price: '168.00',
      goods_sales: 0,
    })
    menu.push(
      {
        sort: 22,
        id: 'management',
        title: '商品管理',
        motif: '🏷️',
        link: 'pages/subPages/goodsManage/index?bus_id=BUS_ID&store_id=OWN_STORE',
      },
      {
        sort: 61,
        id: 'applylive',
        title: '直播申请',
        motif: '🎥',
        link: 'pages/subPages/liveApply/index',
        ofAdmin: true,
      },
    )
  },
  history(shop) {
    const [cafe, user] = [shop.businesses[1], shop.users[0]]
    const days = (count: number, hours = 0) => minuteText(now() + count * DAY + hours * HOUR)
    const shared = { user_id: user.user_id, bus_id: cafe.id, apply_user_name: '林小满' }
    memory(shop).rooms.push(
      {
        ...shared,
        apply_id: 4002,
        type: 1,
        notes: '新品热饮上架，现场做三款特调，并送出 20 张优惠券。',
        start_time: days(1),
        end_time: days(1, 2),
        status: 1,
        pay_price: '80.00',
        pay_status: 20,
      },
      {
        ...shared,
        apply_id: 4001,
        type: 2,
        notes: '挂耳咖啡专场',
        start_time: days(-11),
        end_time: days(-11, 3),
        status: 4,
        pay_price: '50.00',
        pay_status: 20,
      },
    )
  },
} satisfies Theme
