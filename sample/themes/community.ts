import { cents, currentGoods, money } from '../prices.ts'
import { icon } from '../icons.ts'
import { picture } from '../pictures.ts'
import { qrCode } from '../qrCodes.ts'
import { createCommunityGoods, TIPS, withTop } from '../records/communityGoods.ts'
import { BY_LEADER, pickupCode } from '../records/communityOrders.ts'
import { findListing } from '../records/goods.ts'
import { COMMUNITY_PAGE } from '../records/layouts.ts'
import { skuOf } from '../records/orderLines.ts'
import { findLeader, leaderOf, leaderRecord, leaders } from '../records/leaders.ts'
import { keptLines } from '../records/orders.ts'
import { service } from '../records/operator.ts'
import { cityAt, circleOf, distanceTo, inTown } from '../records/places.ts'
import { menuEntry } from '../records/userMenu.ts'
import { Done, needUser, pageOf, Refusal, sentList, themeMemory, type Call, type Theme } from '../theme.ts'
import { stageOf } from './orders.ts'
import { cartOf } from './purchases.ts'

const COLORS = { idle: '#8a9099', active: '#333333' }

/** Buyers may have to follow the operator's account first. */
export const memory = themeMemory(() => ({ mustFollow: false }))

const place = (path: string, text: string, shape: string) => ({
  path,
  text,
  unselect_image: icon(shape, COLORS.idle),
  select_image: icon(shape, COLORS.active),
})

const settings = {
  diy_page_id: COMMUNITY_PAGE,
  bottom: {
    index: place('pages/subPages/cgp/diypage/index', '首页', 'home'),
    goods: place('pages/subPages/cgp/index/index', '分类', 'compass'),
    order: place('pages/subPages/cgp/order/index', '订单', 'order'),
  },
  icon: {
    code: {
      path: 'pages/subPages/cgp/goods/deliverycode',
      image: picture('📦', { width: 120, height: 120 }),
    },
  },
  community: {
    id: 3,
    title: '邻里团购小助手',
    des: '每天 8:00–21:00 在线，缺货、坏果都找我',
    headimg: [{ file_path: picture('🧺', { width: 120, height: 120, tone: 100 }) }],
    mobile: service.kf_phone,
    community_type: 1,
    qrcodeimg: [{ file_path: qrCode('https://example.com/community') }],
  },
}

const ownCart = (call: Call) => cartOf({ ...call, params: { cgp: '1' } })

/** Whatever can't be ordered now stays in the cart and isn't counted. */
const cartRecord = (call: Call) => {
  const rows = ownCart(call).map((line) => {
    const listing = findListing(call, line.goods_id)
    const { goods } = listing
    const sku = skuOf(listing, line.goods_sku_id)
    return {
      goods_id: line.goods_id,
      goods_sku_id: line.goods_sku_id,
      goods_num: line.count,
      goods_name: goods.goods_name,
      image: goods.goods_image,
      goods_sales: goods.goods_sales,
      goods_price: sku.goods_price,
      line_price: sku.line_price,
      is_member_price: goods.is_member_price,
      member_coupon_price: sku.member_coupon_price ?? '0.00',
      tip: TIPS[Number(line.goods_id)] ?? '',
      category: (goods.goods_category ?? []).flatMap(({ category_id: id }) => withTop(Number(id))),
    }
  })
  const sumOf = (price: (row: (typeof rows)[number]) => unknown) =>
    money(rows.reduce((sum, row) => sum + (row.tip ? 0 : cents(price(row)) * row.goods_num), 0))
  const mustFollow = memory(call.shop).mustFollow
  return {
    goods_rows: rows,
    goods_total_num: rows.reduce((sum, { goods_num: count }) => sum + count, 0),
    total_price: sumOf(({ goods_price: price }) => price),
    total_line_price: sumOf(({ line_price: price }) => price),
    total_member_coupon_price: sumOf((row) => row.is_member_price === 1 && row.member_coupon_price),
    need_handle: mustFollow ? 1 : 0,
    qr_path: mustFollow ? qrCode('https://example.com/follow/community') : '',
  }
}

interface Change {
  goods_id: string
  goods_sku_id: string
  all_num: number
}

/** Sets each goods to its new quantity, of the variant that is named; what there isn't enough of stays as it was. */
const changeCart = (call: Call) => {
  const { user_id } = needUser(call)
  const { cart } = call.shop
  return sentList<Change>(call.params.goods).flatMap((change) => {
    const goods_id = String(change.goods_id)
    const listing = findListing(call, goods_id)
    const { goods } = listing
    const sku = skuOf(listing, String(change.goods_sku_id))
    const goods_sku_id = String(sku.spec_sku_id)
    const [count, stock] = [Math.max(0, Math.floor(Number(change.all_num)) || 0), Number(sku.stock_num)]
    if (count > stock) return `${goods.goods_name}只剩 ${stock} 件`
    const line = ownCart(call).find((one) => one.goods_id === goods_id)
    if (line) Object.assign(line, { goods_sku_id, count })
    else if (count) cart.push({ user_id, goods_id, goods_sku_id, count, cart: 'cgp' })
    if (line && !count) cart.splice(cart.indexOf(line), 1)
    return []
  })
}

const nearby = (call: Call) => {
  const { shop, params, user } = call
  const word = (params.detail ?? '').trim()
  const point = inTown(params)
  const own = leaders(shop).chosen.get(user?.user_id ?? 0)
  const data = leaders(shop)
    .all.filter(({ reg_id, title, detail }) => reg_id !== own && `${title}${detail}`.includes(word))
    .map(({ reg_id, avatarUrl, name, title, detail, phone, lat, lng }) => ({
      reg_id,
      avatarUrl,
      name,
      title,
      detail,
      phone,
      width: distanceTo(call, { lat, lng }),
    }))
    .sort((one, other) => Number(one.width) - Number(other.width))
  const { name: city, province, district } = cityAt(point)
  const formatted_address = `${province}${city}${district}${circleOf(point).circle_name}附近`
  return {
    data,
    have_reg: leaderOf(call),
    address: { result: { formatted_address, addressComponent: { city } } },
  }
}

const STAGES: Record<string, string[]> = { 1: ['received'], 2: ['delivery'], 3: ['comment', 'reviewed'] }

const pickup = (call: Call) => {
  const { user_id } = needUser(call)
  const orders = call.shop.orders
    .filter(({ user_id: id, express_type }) => id === user_id && express_type === BY_LEADER)
    .filter((order) => STAGES[call.params.status]?.includes(stageOf(order)))
    .sort((one, other) => other.created - one.created)
  const shown = findLeader(call.shop, orders[0]?.leader)
  const rows = orders.flatMap((order) => {
    const place = order.leader === shown?.reg_id ? '' : `【${findLeader(call.shop, order.leader)?.title}】`
    return keptLines(order).map(({ image, goods_name, count }) => ({
      img: image[0]?.file_path,
      goods_name: place + goods_name,
      total_num: count,
    }))
  })
  return {
    qrcode: qrCode(pickupCode(user_id, undefined, call.origin)),
    // Whoever has chosen another leader meanwhile still fetches these from the former one.
    reg: shown ? leaderRecord(call, shown) : leaderOf(call),
    goods_lists: pageOf(rows, { ...call.params, listRow: call.params.list_rows }),
  }
}

/** What neighbours buy together, and fetch from one of them. */
export default {
  routes: {
    'cgp.Index/cgpSetting': () => settings,
    'cgp.Cart/cartIndex': cartRecord,
    'cgp.Cart/add': (call) => ({ error: changeCart(call) }),
    'cgp.Cart/clear': (call) => {
      needUser(call)
      const own = ownCart(call)
      call.shop.cart = call.shop.cart.filter((line) => !own.includes(line))
      return new Done('清空成功！')
    },
    'cgp.Goods/goodsLists': ({ shop, params }) => {
      const category = Number(params.category_id)
      const rows = shop.goods.filter(({ goods, isForNeighbours }) => {
        const own = (goods.goods_category ?? []).flatMap(({ category_id: id }) => withTop(Number(id)))
        const isMeant = !category || own.includes(category)
        return isForNeighbours && isMeant && goods.goods_name.includes((params.search ?? '').trim())
      })
      const sheet = pageOf(rows, { ...params, listRow: '6' })
      return {
        ...sheet,
        data: sheet.data.map((listing) => ({
          ...currentGoods(listing),
          tip: TIPS[Number(listing.goods.goods_id)] ?? '',
        })),
      }
    },
    'cgp.Reg/getBindReg': leaderOf,
    'cgp.Reg/nearbyReg': nearby,
    'cgp.Reg/bindReg': (call) => {
      const { user_id } = needUser(call)
      const leader = findLeader(call.shop, call.params.reg_id)
      if (!leader) throw new Refusal('团长不存在')
      leaders(call.shop).chosen.set(user_id, leader.reg_id)
      return new Done('绑定成功')
    },
    'cgp.User/deliveryCode': pickup,
  },
  compose(shop) {
    shop.goods.push(...createCommunityGoods())
    const route = 'pages/subPages/cgp/diypage/index'
    shop.homeIcons.push({ sort: 16, title: '社区团购', motif: '🧺', tone: 100, route })
    shop.userMenu.push(menuEntry(23, 'pickup', '📦', '提货码', 'pages/subPages/cgp/goods/deliverycode'))
  },
} satisfies Theme
