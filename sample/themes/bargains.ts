/*
 * Answers the detail page of a bargain and a friend's help, and ties bargains to paid orders and
 * to the user menu. A detail request looks up a bargain or opens one, then turns it into the
 * fields of the reply; a help request lowers its price and rewards the helper with a coupon. Both
 * work on the same records of the shop, so a cut shows in the next detail. A paid order of type
 * BY_BARGAIN marks its bargain as bought, which from then on decides its state.
 */
import { DAY, now } from '../clock.ts'
import { money } from '../prices.ts'
import {
  bargains,
  BY_BARGAIN,
  cutBy,
  doneOf,
  isRunning,
  openBargain,
  priceOf,
  progressOf,
  restOf,
  type Bargain,
} from '../records/bargains.ts'
import { createUserCoupon } from '../records/coupons.ts'
import { FRIENDS } from '../records/friends.ts'
import { findListing } from '../records/goods.ts'
import { ownBargainsPage } from '../records/layouts.ts'
import { menuEntry } from '../records/userMenu.ts'
import { needUser, Refusal, type Call, type Theme } from '../theme.ts'

/**
 * Looks by id alone, whoever the owner is, since a friend has to reach a bargain that is not his.
 * Parameters are strings, hence String(id); a missing group_id matches nothing and is refused.
 */
const findBargain = ({ shop, params }: Call) => {
  const bargain = bargains(shop).find(({ id }) => String(id) === params.group_id)
  if (!bargain) throw new Refusal('没有找到这个砍价')
  return bargain
}

/** The one that is meant, or the user's own of these goods; a new one when there is none, or he wants another. */
const findOrOpen = (call: Call) => {
  const { shop, params } = call
  const user = needUser(call)
  if (params.group_id) return { bargain: findBargain(call), isNew: false }
  const listing = findListing(call, params.goods_id)
  if (!listing.more.bargain_data) throw new Refusal('这件商品没有参加砍价')
  const { goods_id, goods_sku_id = '' } = params
  // Without goods_sku_id the user's bargain for any spec of these goods will do; with one, the
  // spec must match too. Of several, the last in the list counts.
  const last = bargains(shop)
    .filter((one) => one.owner.user_id === user.user_id && String(one.goods_id) === goods_id)
    .filter(({ spec_sku_id: id }) => !goods_sku_id || id === goods_sku_id)
    .at(-1)
  // A running bargain is kept even when again_bargain is '1'; only one that no longer runs gives
  // way to a new one, and only on that wish.
  if (last && (isRunning(last) || params.again_bargain !== '1')) return { bargain: last, isNew: false }
  return { bargain: openBargain(shop, listing, user, goods_sku_id), isNew: true }
}

/** 1 running, 2 at its lowest price, 3 ended by the purchase, 4 out of time. */
const stateOf = (bargain: Bargain) => {
  // Comes first, so that a bought bargain stays 3 after its time has run out.
  if (bargain.isBought) return 3
  if (!isRunning(bargain)) return 4
  return restOf(bargain) > 0 ? 1 : 2
}

const detailOf = (call: Call) => {
  const { bargain, isNew } = findOrOpen(call)
  const { user_id } = needUser(call)
  // Takes the goods from the bargain, because a request with group_id need not name them.
  const { goods, more } = findListing(call, bargain.goods_id)
  const isOwn = bargain.owner.user_id === user_id
  const merchant = call.shop.businesses.find(({ id }) => id === Number(goods.bus_id))
  const price = priceOf(bargain)
  return {
    status: stateOf(bargain),
    recommend: isOwn ? 2 : 1,
    is_use_bargain: isOwn || !isRunning(bargain) ? 0 : 1,
    is_help: bargain.cuts.some(({ friend }) => friend.user_id === user_id) ? 1 : 2,
    me_to: 0,
    buy_setting: '2',
    is_buy: 10,
    buy_price: price,
    pay_price: price,
    low_price: bargain.low_price,
    is_bargain_price: money(doneOf(bargain)),
    surplus_price: money(restOf(bargain)),
    progress: progressOf(bargain),
    stock: goods.sku_count,
    end_time: bargain.end_time,
    goods_id: bargain.goods_id,
    group_id: bargain.id,
    id: goods.bargain_id,
    spec_sku_id: bargain.spec_sku_id,
    goods: { ...goods, goods_min_price: bargain.goods_price },
    user: bargain.owner,
    bus_detail: merchant && { ...merchant, bgimg: [merchant.logo] },
    help_user: [...bargain.cuts].reverse().map((cut) => ({ user: cut.friend, money: cut.money })),
    help_array: isNew ? { money: bargain.own[0] } : [],
    visit: { goods_visit: bargain.visits.goods ? 1 : 0, business_visit: bargain.visits.shop ? 1 : 0 },
    explain: more.bargain_data?.explain,
  }
}

const help = (call: Call) => {
  const user = needUser(call)
  const bargain = findBargain(call)
  if (bargain.owner.user_id === user.user_id) throw new Refusal('不能帮自己砍价哦')
  if (bargain.cuts.some(({ friend }) => friend.user_id === user.user_id))
    throw new Refusal('您已经帮好友砍过了')
  // State 2 is refused as well: there is nothing left to cut.
  if (stateOf(bargain) !== 1) throw new Refusal('这个砍价已经结束')
  // Made only after all the refusals above, so a refused helper gets no coupon.
  const coupon = createUserCoupon(user, {
    name: '砍价帮帮券',
    reduce_price: '5.00',
    rule: 0,
    rule_min_money: '39.00',
    etime: String(now() + 7 * DAY),
  })
  call.shop.userCoupons.push(coupon)
  // Fields are evaluated from top to bottom: cutBy has to stand before progressOf for the progress
  // to include this cut.
  return {
    money: cutBy(bargain, user),
    progress: progressOf(bargain),
    coupon,
    time: { start_time: now(), end_time: now() + 7 * DAY },
  }
}

/** Prices that friends bring down. */
export default {
  routes: {
    'bargain.Bargain/getBargainDetail': detailOf,
    'bargain.Bargain/helpBargain': help,
  },
  compose(shop) {
    shop.userMenu.push(menuEntry(21, 'bargain', '🪓', '我的砍价', ownBargainsPage))
    shop.onPaid.push(({ order_type, asked }) => {
      const bargain = bargains(shop).find(({ id }) => String(id) === asked.group_id)
      // An order of another type leaves the bargain open, even if it carries a group_id.
      if (order_type === BY_BARGAIN && bargain) bargain.isBought = true
    })
  },
  history(shop) {
    const listing = shop.goods.filter(({ more }) => more.bargain_data).at(-1)
    // Without goods on offer for bargaining there is no past to set up.
    if (!listing) return
    const bargain = openBargain(shop, listing, shop.users[0])
    for (const friend of FRIENDS.slice(0, 2)) cutBy(bargain, friend)
  },
} satisfies Theme
