/*
 * Builds the goods page and answers the smaller requests around it. detailOf collects the page
 * from the listing, its current prices, the terms that suit its way of delivery, and the reviews,
 * coupons, open groups and points that apply to the caller. The other routes tell rewards, unpaid
 * orders, open groups, nearby stores and recommendations, or hand out coupons. Reminders link two
 * of them: user.index/goodsTip stores a key, and the next call of detailOf finds it.
 */
import { kindOf } from '../../src/components/goods/kinds.ts'
import { dayText, MINUTE, now } from '../clock.ts'
import { rewardVisit } from '../records/bargains.ts'
import { findListing, isForADay, isOnSale, takesPoints, type Goods, type Listing } from '../records/goods.ts'
import { isInGroup, missingOf, openGroups } from '../records/groups.ts'
import { storesTaking } from './cards.ts'
import { takeLimited } from './couponCentre.ts'
import { takeMemberCoupon } from './membership.ts'
import { picture } from '../pictures.ts'
import { currentGoods, money, slotStart, WEEKEND } from '../prices.ts'
import { FREIGHT, offeredTo, takeCoupon } from '../records/coupons.ts'
import { helpedBy } from '../records/freeBill.ts'
import { reviewMemory } from '../records/reviews.ts'
import type { Store } from '../records/businesses.ts'
import { piecesOf, stillAllowed, TIME_TO_PAY } from '../records/orders.ts'
import { levelOf, rewardFor } from '../records/dealers.ts'
import { memberPrice } from '../records/membership.ts'
import { distanceTo, sellersOf } from '../records/places.ts'
import { MOST_POINTS, pointsToSpend } from '../records/purse.ts'
import {
  Done,
  needUser,
  once,
  pageOf,
  sentList,
  themeMemory,
  type Call,
  type Routes,
  type Theme,
} from '../theme.ts'

const TEXTS = {
  collocation: '搭配推荐',
  bus_info: '适用门店',
  buy_notice: '购买须知',
  goods_detail: '商品详情',
  evaluate: '用户评价',
}

const visitor = (motif: string, tone: number) => picture(motif, { width: 120, height: 120, tone })
/**
 * The barrage picks its pictures from here by the position of the shout, so there must be at least
 * as many visitors as shouts.
 */
const VISITORS = ['👩', '🧔', '👵', '👨‍🦱', '👧'].map((motif, index) => visitor(motif, index * 60))

const SHOUTS = [
  ['阿芷', '刚刚下单了'],
  ['小顾', '3 分钟前拼团成功'],
  ['运河边的老陈', '又买了'],
]

const BACKED = { title: '先行赔付', content: '商家未履约由平台先行赔付' }
const UNBROKEN = { title: '破损包赔', content: '收到时有破损，拍照后免费补发' }

/**
 * Fixed dates are told only if validity is 30 and the start time is a list. Its values are in
 * milliseconds and dayText takes seconds, hence the division. Everything else gets the general
 * period of 180 days.
 */
const daysOf = ({ validity, validity_starttime: days }: Goods) => {
  if (Number(validity) !== 30 || !Array.isArray(days)) return '购买后 180 天'
  return days.map((day) => dayText(Number(day) / 1000)).join(' 至 ')
}

/** What holds for goods that are used at the merchant's, sent, fetched from a neighbour, or credited to a number. */
const TERMS = {
  // The weekend line is spread in only for goods that are booked for a day, so others do not
  // mention a surcharge.
  used: (goods: Goods) => ({
    serve: [
      { title: '随时退', content: '未使用可随时申请退款' },
      { title: '过期退', content: '过期未使用自动退款' },
      BACKED,
    ],
    param: [{ name: '有效期', value: daysOf(goods) }],
    notice: [
      goods.after_sales === 20 ? '支持随时退、过期自动退' : '付款后不支持退款',
      ...(isForADay(goods) ? [`周六、周日每张加 ${WEEKEND} 元`] : []),
      '请提前一天联系商家确认时间',
    ]
      .map((line) => `<p>· ${line}</p>`)
      .join(''),
  }),
  // The notice follows the ways of delivery: parcels are dispatched, the rest is brought by a
  // rider, and collecting at the store is added when iszt is set.
  sent: ({ isexpress, iszt }: Goods) => ({
    serve: [
      UNBROKEN,
      { title: '七天退换', content: '签收后七天内可以申请退换，现做食品、生鲜和鲜花除外' },
      BACKED,
    ],
    param: [
      { name: '发货地', value: '浙江杭州' },
      { name: '发货时间', value: '付款后 24 小时内' },
    ],
    notice: `<p>· 付款后 24 小时内${isexpress ? '发货' : '由骑手送达'}${iszt ? '，也可以到店自提' : ''}</p><p>· 生鲜和鲜花请在签收当天联系售后</p>`,
  }),
  fetched: () => ({
    serve: [UNBROKEN, BACKED],
    param: [{ name: '提货地点', value: '团长家' }],
    notice: '<p>· 到货后请当天提货</p><p>· 有破损请在提货当天联系团长</p>',
  }),
  credited: () => ({
    serve: [BACKED],
    param: [],
    notice: '<p>· 付款前请核对商品和充值号码</p>',
  }),
}

/**
 * The order of the checks decides. Goods with a chosen way of sending get the parcel terms even if
 * a leader is involved, and what no check catches counts as used at the merchant's.
 */
const saleTermsOf = ({ goods, isCard }: Listing) => {
  const { sending, byLeader, isTopUp } = kindOf(goods)
  if (sending === 'chosen') return TERMS.sent(goods)
  if (byLeader) return TERMS.fetched()
  return isCard || isTopUp ? TERMS.credited() : TERMS.used(goods)
}

const LUNCH_GROUP = {
  id: 1,
  headimg: [{ file_path: visitor('🍜', 20) }],
  title: '青禾小馆午市群',
  des: '每周二发券，新菜先知道',
  mobile: '0571-86001234',
}

/** What a distributor gets when a friend buys it, or somebody of his team. */
const rewardsFor = (call: Call, { goods_price: price }: Goods) => {
  // Depth 1 is the reward for one's own friend, depth 2 the one for the team. The first amount
  // goes out under several names, which must stay equal.
  const [own, team] = [1, 2].map((depth) => money(rewardFor(levelOf(call), price, depth)))
  const toTell = { first_money: own, share_money: own, dealer_money: own, dealer_tip: 1 }
  return { ...toTell, rebate_commission: own, team_commission: team }
}

/** What the checkout would take; for a stranger, what it takes at most. */
const pointsTold = ({ user }: Call) => {
  // A point is worth one cent. With 250 points the rebate is money(250), that is 2.50, while the
  // number of points is multiplied by 100 first so that the same function writes it as 250.00.
  // Without points to spend the answer is null.
  const points = user ? pointsToSpend(user) : MOST_POINTS
  return points ? { max_integral: money(points * 100), str: '积分', max_rebate_money: money(points) } : null
}

/** Who is told before which sale begins. */
const reminders = themeMemory(() => new Set<string>())
/**
 * Shared by the route that stores a reminder and the page that looks for it, so both must build
 * the key here. A stranger's key is never stored, because goodsTip asks for a user first.
 */
const keyOf = ({ user, params }: Call) => `${user?.user_id} ${params.goods_id}`

const detailOf = (call: Call) => {
  const listing = findListing(call, call.params.goods_id)
  const { goods, more } = listing
  const terms = saleTermsOf(listing)
  const { bargain_group_id } = call.params
  // Counts people, not groups: two open groups with 2 and 3 members give 5.
  const waiting = openGroups(call.shop, goods.goods_id).flatMap(({ members }) => members).length
  // Reviews are matched by the identity of the goods object. A copy with the same id, such as the
  // current goods below, would find none.
  const reviews = reviewMemory(call.shop).reviews.filter((one) => one.goods === goods)
  const current = currentGoods(listing, call.params.spike_id, call.user?.is_member)
  // Beside its tiers the page names the price that holds after them.
  const skus = goods.step_price?.length ? goods.sku : current.sku
  // The current goods are spread first so that the fields after them win. A running is_open_sale
  // turns into 2 once the caller has asked to be reminded. Reward fields appear only for goods
  // that are distributed. For campaign goods free_id starts at -1, and whatever helpedBy returns
  // under the same name replaces it.
  const detail = {
    ...current,
    sku: skus.map((sku) => ({ ...sku, member_price: memberPrice(listing, sku.goods_price) })),
    is_open_sale: current.is_open_sale && reminders(call.shop).has(keyOf(call)) ? 2 : current.is_open_sale,
    surplus_quantity: stillAllowed(call, goods.goods_id, goods.limit_num),
    is_member: call.user?.is_member ?? 0,
    user_is_member: call.user?.is_member ?? 0,
    content: `${goods.content || `<p>${goods.selling_point}</p>`}${goods.image.map(({ file_path: path }) => `<img src="${path}">`).join('')}`,
    by_know: terms.notice,
    comment_data: reviews
      .slice(0, 3)
      .map(({ nickName, avatarUrl, create_time, score, content, comment_image }) => ({
        user: { nickName, avatarUrl },
        create_time,
        score,
        content,
        comment_image,
      })),
    comment_data_count: reviews.length,
    ...(Number(goods.is_distribution) === 1 && rewardsFor(call, goods)),
    ...(Number(goods.free_id) > 0 && {
      free_id: -1,
      ...helpedBy(call.shop, call.params, call.user?.user_id),
    }),
    sapp_img: goods.goods_image,
    collocation:
      goods.goods_id === 3
        ? [findListing(call, 4)].filter(isOnSale).map((one) => ({ goods: one.goods }))
        : [],
  }
  // The order of the keys matters. Fields from more replace those above it, while the points, the
  // dealer flag and the completed groupData come later and win over it. Unless after_sales is 20,
  // each promise with 退 in its title is dropped, which leaves the ones on compensation and
  // breakage.
  return {
    detail,
    serve: terms.serve.filter(({ title }) => goods.after_sales === 20 || !title.includes('退')),
    param: {
      value: kindOf(goods).isBooked ? [{ name: '有效期', value: '仅限预订的日期使用' }] : terms.param,
    },
    // Freight is paid for parcels only.
    coupon_list: offeredTo(call.shop, call.user).filter(
      ({ coupon_type }) => coupon_type !== FREIGHT || goods.isexpress,
    ),
    red_envelopes_list: [],
    user_image: VISITORS.map((avatarUrl) => ({ avatarUrl })),
    text_diy: TEXTS,
    groupData: null,
    group_id: more.groupData ? goods.group_id : '',
    community: goods.goods_id === 1 ? LUNCH_GROUP : null,
    ...(bargain_group_id && { money: rewardVisit(call, bargain_group_id, 'goods'), bargain_group_id }),
    ...more,
    balance: takesPoints(listing) ? pointsTold(call) : null,
    user_is_dealer: Boolean(call.user?.dealer_user),
    ...(more.groupData && {
      groupData: {
        ...more.groupData,
        groupsNumber: waiting,
        buyNumber: String(piecesOf(call, goods.goods_id, isInGroup)),
      },
    }),
  }
}

/**
 * All filters run before the cut, so up to ten rows remain after the goods being viewed are taken
 * out. Without a transport_type every way of delivery passes.
 */
const recommended = ({ shop, params }: Call) =>
  shop.goods
    .filter(isOnSale)
    .map((listing) => currentGoods(listing))
    .filter(({ goods_id: id }) => String(id) !== params.goods_id)
    .filter(({ transport_type: way }) => !params.transport_type || String(way) === params.transport_type)
    .slice(0, 10)

/** One goods item and what belongs to it. */
const routes: Routes = {
  'goods/detail': detailOf,
  'Goods/barrage': (call) => {
    const { goods_name: name } = findListing(call, call.params.goods_id).goods
    // Shouts at even places add the name of the goods up to its first space, so 攀岩体验 两小时 appears
    // as 攀岩体验. The one at place 1 goes without it.
    return SHOUTS.map(([who, did], index) => ({
      avatarUrl: VISITORS[index],
      text: `${who} ${did}${index % 2 ? '' : ` ${name.split(' ')[0]}`}`,
    }))
  },
  'Goods/skuDealerMoney': (call) => {
    const { goods } = findListing(call, call.params.goods_id)
    const sku = goods.sku.find(({ spec_sku_id: id }) => String(id) === call.params.spec_sku_id)
    const isTold = Number(goods.is_distribution) === 1
    // An unknown variant falls back to the price of the goods themselves.
    return {
      dealer_money: isTold ? money(rewardFor(levelOf(call), sku?.goods_price ?? goods.goods_price)) : '',
    }
  },
  /** The person's order of these goods that waits for its money, with the minutes that are left for it. */
  'goods/checkOrderCancle': ({ shop, params, user }) => {
    // For a stranger user_id is undefined and no order matches. The time limit is checked here as
    // well, so an order that ran out is not offered even if it has not been closed yet.
    const open = shop.orders.find(
      ({ user_id, paid, closed, created, lines }) =>
        user_id === user?.user_id &&
        !paid &&
        !closed &&
        now() < created + TIME_TO_PAY &&
        lines.some(({ goods_id: id }) => String(id) === params.goods_id),
    )
    if (!open) return {}
    const { order_id, created } = open
    // Rounds up, so a minute and a second left reads as 2, and an order that is still open never
    // shows 0.
    return { tip: { tip: Math.ceil((created + TIME_TO_PAY - now()) / MINUTE), order_id } }
  },
  'user.index/goodsTip': (call) => {
    needUser(call)
    reminders(call.shop).add(keyOf(call))
    return null
  },
  'groups.Groups/getGroupList': ({ shop, params }) =>
    openGroups(shop, params.goods_id).map((one) => {
      // The first member is taken as the one who opened the group, so a group must have at least
      // one and keep its order.
      const [{ user_id: createrid, order_id, nickName, avatarUrl }] = one.members
      const { id, over_time: overtime } = one
      return { id, order_id, overtime, createrid, nickName, avatarUrl, lastnumber: missingOf(one) }
    }),
  'Business/lists': (call) => {
    const { shop, params } = call
    // The stores of a gift pack belong to several merchants.
    const gifts = sentList<number>(params.store_ids)
    const listing = shop.goods.find(({ goods }) => String(goods.goods_id) === params.goods_id)
    const all = shop.businesses.flatMap(({ store }) => store)
    // A won prize names its merchant in `param_s`.
    const merchant = params.bus_id || params.param_s
    // Stores named by a gift pack outweigh the merchant. With neither given, every store passes.
    const isMeant = ({ id, bus_id }: Store) =>
      gifts.length ? gifts.includes(id) : !merchant || String(bus_id) === merchant
    const isCard = Number(params.card_id) > 0
    const sellers = isCard ? storesTaking(shop, params.card_id) : listing && sellersOf(shop, listing)
    // For a gift pack the sellers of the goods are ignored and the stores are picked from all. All
    // stores are also the starting point when the goods are unknown and no card is asked for.
    const stores = ((!gifts.length && sellers) || all).filter(isMeant)
    const rows = stores.map((store) => ({ ...store, distance: Number(distanceTo(call, store)) }))
    // Sorting comes before paging, so that the second page goes on with stores farther away than
    // the first. Callers that send no page get the whole list.
    rows.sort((one, other) => one.distance - other.distance)
    return params.page ? pageOf(rows, { ...params, listRow: params.limit }).data : rows
  },
  'user.coupon/receive': once((call) => {
    // Limited and member coupons get the first try. The ordinary way is taken only when both
    // return null or undefined, so neither may do so after it has handed out a coupon.
    const special = takeLimited(call) ?? takeMemberCoupon(call)
    if (special) return special
    const coupon = takeCoupon(call.shop, needUser(call), call.params.coupon_id)
    const { reduce_price: coupon_price, stime, etime } = coupon
    return new Done('领取成功', { coupon_price, stime, etime })
  }),
  'goods/recommendGoods': recommended,
  'redenvelopes.Redenvelopes/getRecommendGoods': recommended,
}

export default {
  routes,
  history(shop) {
    // Tests give the coat times of its own; on the home page it stands among those that are sold by the hour.
    findListing({ shop }, 103).firstSale = slotStart()
  },
} satisfies Theme
