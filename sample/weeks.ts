/*
 * Plays out several weeks of random trade on a freshly created sample shop and returns the shop as
 * it stands at the end. `liveForWeeks` builds a town from a seed: the shop, its back end, a few
 * people and the helpers that draw lots. Functions that take the town return lists of acts; each
 * step lets some time pass and runs one act from the joined list. Acts send requests to the back
 * end and pick from whatever records the shop holds by then. The draws here share one generator,
 * so adding, dropping or reordering one changes what follows for the same seed.
 */
import { kindOf } from '../src/components/goods/kinds'
import { createBackend } from './backend'
import { DAY, dayOf, dayText, now } from './clock'
import { activityCards } from './records/activityCards'
import { appointments } from './records/appointments'
import { couponsOf } from './records/coupons'
import { bindToInviter } from './records/dealers'
import { campaign } from './records/freeBill'
import { hotels } from './records/hotels'
import { appointLeader } from './records/leaderDesk'
import { leaders } from './records/leaders'
import type { Order } from './records/orders'
import { otherSales } from './records/otherSales'
import { carParks, deskCode, parkings } from './records/parking'
import { createAddress } from './records/purchases'
import { refunds } from './records/refunds'
import { createUser, type User } from './records/user'
import { createShop, tokenOf, type Shop } from './shop'
import { backOffice } from './themes/backOffice'

/** People who deal with the sample shop at random, whether it lets them or not. */

/** Always the same numbers for a seed: between 0 and 1. */
const dice = (seed: number) => () => {
  // The seed lives in the closure and moves on at each call; `| 0` wraps it to 32 bits, so it
  // stays an exact integer however many numbers are drawn.
  seed = (seed + 0x6d2b79f5) | 0
  // `Math.imul` keeps the low 32 bits, which `*` would lose for products above 2 ** 53; `1 |` and
  // `61 |` keep a factor odd and so never zero.
  let mixed = Math.imul(seed ^ (seed >>> 15), 1 | seed)
  mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
  // `>>> 0` reads the bits as unsigned, so the result can be 0 but never 1. `upTo` needs that: a 1
  // would give an index past the end.
  return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
}

/**
 * Vouchers, parcels, a ticket, members' goods, a gift pack, groups, bargains, free pieces, free bills, what neighbours buy.
 */
const GOODS = '1,4,5,6,9,14,16,101,951,107,108,110,121,122,130,181,3001,3005'.split(',')

/** The shopper runs all merchants; the first of the buyers collects what the neighbours order, the last has invited a friend. */
const settle = (shop: Shop) => {
  const [boss] = shop.users
  const buyers = ['阿芷', '小禾', '陈默'].map((nickName, place) =>
    createUser({
      nickName,
      mobile: `1381111000${place}`,
      balance: '30000.00',
      integral: 500,
      dealer_user: 1,
    }),
  )
  const friend = createUser({ nickName: '阿远', mobile: '13811110009', balance: '30000.00' })
  // `buyerOf` finds people through `shop.users`, so whoever is to order must be added here.
  shop.users.push(...buyers, friend)
  bindToInviter(shop, friend, buyers[2].user_id)
  const people = [boss, ...buyers, friend]
  const { reg_id } = appointLeader(shop, buyers[0], '东方通信大厦', '文三路 398 号')
  // The leader and the boss are among these five, so they too have an address and a chosen leader.
  for (const { user_id } of people) {
    shop.addresses.push(createAddress({ user_id }))
    leaders(shop).chosen.set(user_id, reg_id)
  }
  const { posts } = backOffice(shop)
  // Arguments are evaluated before `splice` empties the array, so `posts[0]` can still be copied.
  // Each business ends up with one copy that differs in `bus_id`.
  posts.splice(0, Infinity, ...shop.businesses.map(({ id }) => ({ ...posts[0], bus_id: id })))
  // Empties the array in place, so whoever already holds it sees it empty too.
  campaign(shop).entries.length = 0
  return { boss, leader: buyers[0], people }
}

const createTown = (seed: number) => {
  const shop = createShop()
  const backend = createBackend(shop)
  const random = dice(seed)
  const upTo = (most: number) => Math.floor(random() * most)
  // An empty list gives undefined, though the type promises an item; `withOrder` and `goOn` test
  // for that. The draw is spent all the same.
  const one = <Item>(items: Item[]) => items[upTo(items.length)]
  const { people, ...roles } = settle(shop)
  // Little is left of some goods: people get in each other's way.
  for (const { goods, more } of shop.goods.filter((one) => GOODS.includes(String(one.goods.goods_id)))) {
    // About half of the variants drop to between 1 and 25 pieces; the others keep their stock.
    for (const sku of goods.sku) if (random() < 0.5) sku.stock_num = 1 + upTo(25)
    // The campaign goes on for all these weeks.
    if (more.groupData) more.groupData.etime = now() + 60 * DAY
  }
  return {
    ...roles,
    shop,
    /** When goods were deleted, by their ids. */
    gone: new Map<unknown, number>(),
    random,
    upTo,
    one,
    anybody: () => one(people),
    // `!` only quiets the compiler: the record's `user_id` must belong to somebody in
    // `shop.users`.
    buyerOf: ({ user_id }: { user_id: number }) => shop.users.find((user) => user.user_id === user_id)!,
    // An entry that stands twice is drawn twice as often: one payment in three comes from the
    // balance. Other lists here are weighted the same way.
    pay_type: () => one(['balance', 'wechat', 'wechat']),
    // Turns each value into text: null and undefined become '', and an array such as the codes in
    // `askBack` becomes `1,2`. Nested objects would be lost as `[object Object]`, so callers must
    // encode them first. The type of the answer is the caller's word and is not checked.
    send: <Data>(user: User, route: string, given: object = {}) => {
      const params = Object.fromEntries(
        Object.entries(given).map(([key, value]) => [key, String(value ?? '')]),
      )
      return backend(route, { isPost: true, params: { token: tokenOf(user), ...params } }).data as Data
    },
  }
}

type Town = ReturnType<typeof createTown>
type Act = () => unknown

const buying = ({ shop, random, upTo, one, anybody, pay_type, send }: Town): Act[] => {
  // Somebody without coupons yields undefined, which `send` makes '' just like the choice of none.
  const couponFor = (user: User) => (random() < 0.4 ? one(couponsOf(shop, user))?.user_coupon_id : '')
  const buy = () => {
    const user = anybody()
    const goods_id = one(GOODS)
    // Ids are compared as text because `GOODS` is split from a string. The `!` needs each of them
    // to stay in `shop.goods`, even after the goods were deleted.
    const { goods, more } = shop.goods.find((listing) => String(listing.goods.goods_id) === goods_id)!
    const ask = <Data>(route: string) => send<Data>(user, route, { goods_id })
    // Has to be asked before the order, which carries the `group_id` of the answer.
    const bargain = more.bargain_data && ask<{ group_id: number }>('bargain.Bargain/getBargainDetail')
    const inGroup = more.groupData && random() < 0.7
    // Of the orders for a group, six in ten ask for the list and join one from it; the others, and
    // those that find the list empty, send an empty `groups_group_id`.
    const group = inGroup && random() < 0.6 && one(ask<{ id: number }[]>('groups.Groups/getGroupList'))
    // A group goes before a bargain in `order_type`, so goods with both are sent as 2 when
    // `inGroup` holds. One to three pieces are asked for while a variant may have a single one
    // left, so an order can ask for more than there is.
    send(user, 'order/buyNow', {
      goods_id,
      goods_sku_id: one(goods.sku).spec_sku_id,
      goods_num: 1 + upTo(3),
      pay_type: pay_type(),
      order_type: inGroup ? 2 : bargain ? 5 : 1,
      group_id: bargain?.group_id,
      groups_group_id: group ? group.id : '',
      free_id: Number(goods.free_id) > 0 ? goods.free_id : '',
      cgp: kindOf(goods).byLeader ? 1 : '',
      express_type: one([1, 2, 6]),
      travel_date: goods_id === '9' ? (dayOf() + upTo(4) * DAY) * 1000 : '',
      memberCard: random() < 0.1 ? one([1, 2]) : '',
      coupon_id: couponFor(user),
      is_integral_rebate: upTo(2),
      // The shop takes two orders for one if they come within a second and say the same.
      remark: upTo(1e9),
    })
  }
  const buyCart = () => {
    const user = anybody()
    // Each row gets a `goods_list` of its own, the shape that `order/cart` is sent; `cart/add`
    // gets the bare row.
    const sold = shop.goods
      .filter(({ goods }) => [4, 14, 5].includes(Number(goods.goods_id)))
      .map(({ goods: { goods_id, sku } }) => ({ goods_id, goods_num: 1, goods_sku_id: sku[0].spec_sku_id }))
      .map((row) => ({ goods_list: [row] }))
    send(user, 'cart/clear')
    for (const { goods_list } of sold) send(user, 'cart/add', goods_list[0])
    // `send` can't carry nested data, so the rows travel as JSON text in base64.
    const goods_list = Buffer.from(JSON.stringify(sold)).toString('base64')
    const terms = { coupon_id: couponFor(user), pay_type: pay_type(), order_type: 1 }
    send(user, 'order/cart', { ...terms, goods_list, express_type: one([1, 2, 6]) })
  }
  const payBill = () => {
    const user = anybody()
    const bill = { business_id: one([1, 2]), amount: 10 + upTo(90), use_integral: 1 }
    send(user, 'payonline.PayOnline/pay', { ...bill, coupon_id: couponFor(user), pay_type: pay_type() })
  }
  const buyCard = () => {
    const card = { card_id: one([11, 13, 31, 41]), number: 1 + upTo(4), free_id: one(['', 801]) }
    send(anybody(), 'card.card/buyCard', { ...card, pay_type: pay_type() })
  }
  const joinClub = () => send(anybody(), 'order/buyNow', { memberCard: one([1, 2]), pay_type: pay_type() })
  // `buy` fills three of seven places and so makes up most of the trade in goods.
  return [buy, buy, buy, buyCart, payBill, buyCard, joinClub]
}

const isUnderWay = ({ paid, received, closed }: Order) => paid && !received && !closed

/** Something about an order, in the hands of its buyer. */
const withOrder =
  ({ shop, one, buyerOf }: Town) =>
  (act: (order: Order, buyer: User) => void, isMeant: (order: Order) => unknown = () => true) =>
  () => {
    // The filter runs when the act is played, not when the list of acts is built, so it sees the
    // orders as they are by then. If none fits, the act does nothing.
    const order = one(shop.orders.filter(isMeant))
    if (order) act(order, buyerOf(order))
  }

const paying = (town: Town): Act[] => {
  const { shop, random, one, buyerOf, pay_type, send } = town
  const about = withOrder(town)
  /** Sometimes late, sometimes twice, sometimes for what was called off. */
  const payOutside = () => {
    // Sales paid from the balance are left out. Unpaid ones always qualify, and each paid one has
    // a chance of 1 in 20 of being paid again. That takes a draw for each paid sale, so the number
    // of draws depends on the shop's state.
    const purchase = one(
      [...shop.orders, ...otherSales(shop)].filter(
        ({ pay_type: way, paid }) => way !== 'balance' && (!paid || random() < 0.05),
      ),
    )
    // With nothing to pay the list of routes is empty and no request goes out. The check comes
    // after the payment, for the same order.
    for (const route of purchase ? ['sample/paid', 'user.order/selfCheckOrder'] : [])
      send(buyerOf(purchase), route, { order_id: purchase.order_id })
  }
  return [
    payOutside,
    payOutside,
    payOutside,
    about(({ order_id }, buyer) => send(buyer, 'user.order/pay', { order_id, pay_type: pay_type() })),
    about(({ order_id }, buyer) => send(buyer, 'user.order/cancel', { order_id })),
    about(({ order_id }, buyer) =>
      send(buyer, 'paymarketing.Index/receiveRecord', { order_id, reward_type: 1 }),
    ),
  ]
}

const returning = (town: Town): Act[] => {
  const { shop, random, upTo, one, buyerOf, send } = town
  const askBack = (order: Order, buyer: User) => {
    const vercode_id = order.codes.filter(() => random() < 0.6).map((code) => code.vercode_id)
    // The id of a line is the order's id times ten plus the line's index: the second line of order
    // 57 is 571. This stays unique for up to ten lines.
    const order_goods_id = order.order_id * 10 + upTo(order.lines.length)
    const wish = { order_id: order.order_id, order_goods_id, vercode_id, apply_desc: '不想要了' }
    send(buyer, 'User.Refund/receiveApply', { ...wish, type: one([10, 20, 30, 30, 30]) })
  }
  const goOn = () => {
    const refund = one(refunds(shop))
    if (!refund) return
    // The step is drawn without a look at the refund's state, so steps also come too early or
    // twice. The parcel's fields go along with each of them.
    const step = one(['cancelApply', 'userDeliverGoods', 'userDeliverGoods', 'userReceivingGoods'])
    const { order_refund_id } = refund
    const parcel = { express_id: '城市快递', express_no: 'SF1' }
    send(buyerOf(refund), `User.Refund/${step}`, { order_refund_id, ...parcel })
  }
  return [withOrder(town)(askBack, ({ paid }) => paid), goOn]
}

const handingOver = (town: Town): Act[] => {
  const { one, boss, leader, send } = town
  const about = withOrder(town)
  const useCode = (order: Order, buyer: User) => {
    // Needs at least one code, which the condition on this act ensures. It doesn't ask for
    // payment, so codes of unpaid orders come up as well.
    const { code, vercode_id } = one(order.codes)
    const [{ bus_id }] = order.lines
    // The functions put off the requests: only the drawn one is called by the `()` at the end.
    // Without them all three would be sent.
    one([
      () => send(boss, 'merchant.index/checkCode', { vercode_id, bus_id }),
      () => send(buyer, 'user.order/checkBySelf', { vercode_id, check_type: 3, password: 1234 }),
      () => send(buyer, 'sample/scan', { code: one([code, `order:${order.order_id}`]) }),
    ])()
  }
  const fetch = ({ order_id: selfcode_id, lines: [{ bus_id }] }: Order, buyer: User) =>
    one([
      () => send(boss, 'merchant.index/checkCode', { selfcode_id, bus_id }),
      () => send(buyer, 'user.order/checkBySelf', { selfcode_id, check_type: 2 }),
      () => send(buyer, 'sample/scan', { code: `order:${selfcode_id}` }),
    ])()
  // Any status may come at any time, `completed` before `accepted` for instance; the reason for a
  // refusal is sent with all of them.
  const drive = ({ order_id }: Order) => {
    const status = one(['refuse', 'accepted', 'geted', 'gotoed', 'completed'])
    send(boss, 'citydelivery.Index/businessStatus', { order_id, status, refuse_reason: '卖完了' })
  }
  const parcel = { express_company: '城市快递', express_no: 'SL1' }
  return [
    about(useCode, ({ codes, closed }) => codes.length && !closed),
    about(fetch, isUnderWay),
    about(drive, (order) => isUnderWay(order) && order.express_type === 6),
    about(({ order_id }) => send(boss, 'Order/orderSend', { order_id, ...parcel }), isUnderWay),
    about(({ order_id }, buyer) => send(buyer, 'user.order/receipt', { order_id })),
    about(({ order_id }) => send(leader, 'cgp.Reg/confirmZt', { order_id }), isUnderWay),
  ]
}

const prepaidCards = ({ shop, random, upTo, one, anybody, buyerOf, pay_type, send }: Town): Act[] => [
  () => {
    const cards = { card_id: one([201, 403]), number: 1 + upTo(2) }
    send(anybody(), 'activityCard/buyCard', { ...cards, pay_type: pay_type() })
  },
  () => {
    // Needs a card to exist, since its buyer is read at once. Half of the time anybody at all
    // tries to exchange it; otherwise its buyer asks for the full price back.
    const card = one(activityCards(shop).cards)
    const buyer = buyerOf({ user_id: card.buyer })
    if (random() < 0.5) send(anybody(), 'activityCard/exchangeCard', card)
    else send(buyer, 'activityCard/refundApply', { card_id: card.id, refund_amount: card.price })
  },
]

const driving = ({ shop, upTo, one, boss, anybody, buyerOf, pay_type, send }: Town): Act[] => [
  () => {
    const [{ id: area_id, store_id }] = carParks(shop).areas
    const time = `${dayText()} 22:00`
    send(anybody(), 'parking.index/book', { store_id, area_id, number: '浙A12345', time })
  },
  () => {
    const car = one(parkings(shop))
    const { order_no, order_id } = car
    // The desk's code for a car goes out as `vercode_id`, on the same route as the codes of
    // orders.
    const vercode_id = deskCode(car)
    one([
      () => send(boss, 'merchant.index/checkCode', { vercode_id, bus_id: 2 }),
      () => send(buyerOf(car), 'user.order/pay', { order_no, order_id, pay_type: pay_type() }),
      () => send(buyerOf(car), 'parking.index/cancel', { order_id }),
    ])()
  },
  () => {
    const [{ id: template_id, store_id }] = carParks(shop).templates
    const rules = JSON.stringify([{ min: 1, max: '', price: 5 + upTo(20), type: 1 }])
    send(boss, 'parking.merchant/editTemplate', { template_id, store_id, bus_id: 2, rules })
  },
]

/** Merchants delete goods now and then, whoever is about to buy them. */
const withdrawingGoods = ({ shop, random, one, boss, gone, send }: Town): Act[] => [
  () => {
    const { goods_id, bus_id } = one(
      shop.goods.filter(({ goods }) => GOODS.includes(String(goods.goods_id))),
    ).goods
    // The draw comes first, so it is spent even for goods that are already gone. `gone` lets each
    // id through once and so keeps its first time.
    if (random() > 0.1 || gone.has(goods_id)) return
    send(boss, 'Goods/deleteGodos', { goods_id, bus_id })
    gone.set(goods_id, now())
  },
]

/** Dinners, and the only suite of a hotel: two nights on one of the next days. */
const visiting = (town: Town): Act[] => {
  const { shop, random, upTo, one, boss, anybody, buyerOf, send } = town
  const daysAhead = (days: number) => (dayOf() + days * DAY) * 1000
  const book = () => {
    const { rooms, merchant } = one(hotels(shop).slice(6, 9))
    // With 5 drawn, a stay runs from day 5 to day 7; a dinner has no end date.
    const first = 1 + upTo(20)
    const stay = { goods_id: rooms[2].listing.goods.goods_id, id: merchant.store[0].id }
    const dinner = { goods_id: 142, id: shop.businesses[0].store[0].id }
    const wish = one([dinner, { ...stay, travel_date_end: daysAhead(first + 2) }])
    send(anybody(), 'order/buyNow', { ...wish, time: daysAhead(first), pay_type: 'balance' })
  }
  const decide = () => {
    const { apply_id, bus_id } = one(appointments(shop))
    const audit_status = random() < 0.7 ? 1 : 3
    send(boss, 'merchant.Index/editReserveApply', { apply_id, bus_id, audit_status })
  }
  const cancel = () => {
    const { apply_id, order_id } = one(appointments(shop))
    const order = shop.orders.find((one) => one.order_id === order_id)
    if (order) send(buyerOf(order), 'Goods/cancelReserve', { apply_id })
  }
  // Sends the `asked.id` of the order again with a new day, so the condition demands that there is
  // one.
  const chooseAgain = ({ order_id, asked }: Order, buyer: User) =>
    send(buyer, 'Goods/setReserve', { order_id, id: asked.id, time: daysAhead(1 + upTo(20)) })
  return [
    book,
    book,
    decide,
    cancel,
    withOrder(town)(chooseAgain, (order) => order.asked.id && isUnderWay(order)),
  ]
}

const withdrawing = ({ one, boss, leader, anybody, send }: Town): Act[] => [
  () => send(boss, 'merchant.Wallet/applyWithdrawal', { bus_id: one([1, 2]) }),
  () => send(boss, 'merchant.Wallet/applyBalance', { bus_id: 2, balance: 10, withdrawal_type: 'wechat' }),
  () => send(leader, 'cgp.Reg/tx'),
  () => {
    const wish = { money: 10, pay_type: 10, bus_id: one(['', '', 2]) }
    send(anybody(), 'user.dealer.Withdraw/applyCashWithdrawal', wish)
  },
]

/**
 * At 22.5 minutes on average, 1500 steps take about 23 days; at most they take 47, and with the
 * eight quiet days at the end 55. That stays within the 60 days given to the groups' campaign,
 * which a higher number here could outrun.
 */
const STEPS = 1500
/** Minutes between two of them, at most. */
const PAUSE = 45

/** What people do in some weeks; `pass` lets so many minutes go by. `before` is read when the shop opens. */
export const liveForWeeks = <Facts>(
  seed: number,
  pass: (minutes: number) => void,
  before: (shop: Shop) => Facts,
) => {
  const town = createTown(seed)
  // Read after `settle` has prepared the shop and before the first act. The shop is changed in
  // place, so `before` must copy values that are to be compared later.
  const facts = before(town.shop)
  const ways = [
    buying,
    paying,
    returning,
    handingOver,
    withdrawingGoods,
    prepaidCards,
    driving,
    visiting,
    withdrawing,
  ]
  // The lists are joined flat, so a group weighs as much as it has acts. There are 36 in all, and
  // `buy` with its three places comes up about 125 times in 1500 steps.
  const acts = ways.flatMap((actsOf) => actsOf(town))
  for (let step = 0; step < STEPS; step += 1) {
    pass(town.random() * PAUSE)
    town.one(acts)()
  }
  // Eight days without new trade, but with a request after each, so the back end is still called
  // as time goes on.
  for (let days = 0; days < 8; days += 1) {
    pass(24 * 60)
    town.send(town.boss, 'user.index/detail')
  }
  return { shop: town.shop, gone: town.gone, before: facts }
}
