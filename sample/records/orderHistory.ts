/*
 * Fills a shop with sample orders of its first user and books what they did to the purse.
 * `createOrderHistory` builds orders in many states, then adds a row for each entry of a table,
 * with times counted back from `now()`. On the way it changes the shop itself: it adds a coupon,
 * opens a group and sets the chosen group leader. `bookPast` takes finished orders and writes
 * their points, payments and top-ups, so the orders must exist first.
 */
import { kindOf } from '../../src/components/goods/kinds.ts'
import { DAY, dayOf, dayText, HOUR, MINUTE, now } from '../clock.ts'
import { picture } from '../pictures.ts'
import { cents, money } from '../prices.ts'
import type { Shop } from '../shop.ts'
import { activityCards } from './activityCards.ts'
import { createUserCoupon } from './coupons.ts'
import { findListing } from './goods.ts'
import { openGroup } from './groups.ts'
import { arrivalOf, createCommunityOrder } from './communityOrders.ts'
import { leaders } from './leaders.ts'
import { createCode, paidFor, type Order } from './orders.ts'
import { pastOrder } from './pastOrder.ts'
import { balanceAt, changeBalance, spendPoints } from './purse.ts'
import { takePoints } from './rewards.ts'

/**
 * The table and the coupon check further down share this goods id, so both move together when it
 * changes.
 */
const DEAREST = 5

/** What the shopper has bought over the months, the newest first: goods, pieces and the way of paying. */
const OLDER: [goods: number, count: number, pay_type: string][] = [
  [2, 1, 'balance'],
  [1, 2, 'balance'],
  [14, 1, 'balance'],
  [12, 1, 'alipay'],
  [DEAREST, 3, 'wechat'],
  [4, 2, 'balance'],
  [16, 1, 'balance'],
  [1, 1, 'balance'],
  [17, 1, 'wechat'],
  [15, 1, 'balance'],
  [3, 2, 'balance'],
  [13, 1, 'alipay'],
  [6, 2, 'balance'],
  [18, 2, 'wechat'],
  [1, 3, 'balance'],
  [4, 1, 'balance'],
  [2, 2, 'alipay'],
  [14, 1, 'balance'],
  [16, 2, 'balance'],
  [12, 1, 'wechat'],
  [6, 3, 'balance'],
  [3, 1, 'balance'],
  [17, 1, 'balance'],
  [1, 2, 'wechat'],
  [15, 1, 'balance'],
  [4, 3, 'alipay'],
  [2, 1, 'balance'],
  [18, 1, 'balance'],
  [14, 1, 'wechat'],
  [6, 1, 'balance'],
  [16, 1, 'balance'],
  [1, 1, 'balance'],
]

/** Orders of every kind that a member has placed over the weeks, the newest first. */
export const createOrderHistory = (shop: Shop): Order[] => {
  const [{ user_id, nickName, mobile }] = shop.users
  const [home] = shop.addresses
  // The same coupon object goes into the shop's list and, through the spread, into the order.
  const used = (name: string, reduce_price: string, least: string) => {
    const terms = { rule: 0, rule_min_money: least, stime: String(now() - 60 * DAY) }
    const coupon = createUserCoupon(shop.users[0], { name, reduce_price, ...terms })
    shop.userCoupons.push(coupon)
    return { coupon, coupon_price: reduce_price }
  }

  const find = (goodsId: number) => findListing({ shop }, goodsId)

  // `given` is spread last, so a caller can override the user and the buyer.
  const bought = (goodsId: number, count: number, given: Partial<Order> & { express_type: number }) =>
    pastOrder(shop, [[goodsId, count]], { user_id, buyer: { name: nickName, phone: mobile }, ...given })
  // Payment follows two minutes after creation: `ago(HOUR)` is created 60 minutes ago and paid 58
  // minutes ago. A `time` under two minutes would put the payment in the future.
  const ago = (time: number) => ({ created: now() - time, paid: now() - time + 2 * MINUTE })
  const sent = { express_type: 1, address: home }
  // `received(DAY)` means shipped two days ago and received yesterday, so the order itself has to
  // be more than two days old.
  const received = (time: number) => ({ shipped: now() - time - DAY, received: now() - time })

  // Two minutes old, which leaves 13 of the 15 minutes of `TIME_TO_PAY`.
  const toPay = bought(4, 2, {
    ...sent,
    created: now() - 2 * MINUTE,
    pay_type: '',
    remark: '请放在门口的架子上',
  })
  const onItsWay = bought(5, 1, { ...sent, ...ago(DAY), shipped: now() - 20 * HOUR })
  const finished = bought(14, 1, {
    ...sent,
    ...ago(3 * DAY),
    ...received(DAY),
    points_money: '3.00',
    ...used('花房满减券', '15', '60'),
    pay_type: 'alipay',
    remark: '生日礼物，请不要放价格单',
    form: [
      { field_type: '1', name: '贺卡上写什么', default: '生日快乐，愿你每天都像今天一样' },
      { field_type: '4', name: '包装纸', default: 2, meal: options('牛皮纸', '雪梨纸') },
      { field_type: '5', name: '再带上', default: '1,3', meal: options('花瓶', '营养液', '剪刀') },
      {
        field_type: '8',
        name: { startname: '最早送到', endname: '最晚送到' },
        default: { startappointdata: dayText(now() - 2 * DAY), endappointdata: dayText(now() - DAY) },
      },
      {
        field_type: '11',
        name: '收花人所在地',
        address: { province: '浙江省', city: '杭州市', region: '西湖区' },
      },
      { field_type: '12', name: '喜欢的样子', default: [picture('🌻'), picture('🌷', { tone: 320 })] },
    ],
    member_saving: '5.00',
    price_cut: '2.00',
    invoice: [{ invoice_id: 2, status: 0 }],
  })
  const toFetch = bought(6, 2, { express_type: 2, ...ago(5 * HOUR), store: shop.businesses[6].store[0] })
  const toUse = bought(1, 4, {
    express_type: 3,
    ...ago(4 * DAY),
    codes: [
      createCode({ check_status: 1, check_time: now() - DAY }),
      createCode(),
      createCode({ check_status: 2 }),
      createCode(),
    ],
  })
  // This needs the finished order, as `paidFor` splits its price over all its codes and finds the
  // chosen one by identity. With equal weights, one of four codes is a quarter: 25.00 of 100.00.
  toUse.returned = paidFor(toUse, [toUse.codes[2]])
  const withGifts = bought(121, 1, { express_type: 3, ...ago(6 * DAY) })
  const numbers = bought(20, 4, {
    express_type: 4,
    order_type: 4,
    ...ago(7 * DAY),
    received: now() - 7 * DAY + 2 * MINUTE,
    invoice: [{ invoice_id: 1, status: 1 }],
  })
  const inGroup = bought(107, 1, {
    ...sent,
    ...ago(30 * MINUTE),
    order_type: 2,
    founder_saving: '5.00',
  })
  // The group refers to the order's id and payment time, so the order comes first.
  openGroup(shop, find(107), inGroup.order_id, shop.users[0], inGroup.paid)
  const buyer = { name: nickName, phone: mobile }
  const evening = (daysAgo: number) => dayOf() - daysAgo * DAY + 20 * HOUR
  // Yesterday evening, unless its delivery is still to come; then the evening before, so that
  // `shipped` isn't set to yesterday's pending arrival.
  const ordered = evening(arrivalOf(evening(1)) < now() ? 1 : 2)
  const atLeader = createCommunityOrder(shop, {
    user_id,
    buyer,
    leader: 8,
    address: home,
    goods: [
      [125, 1],
      [3005, 2],
    ],
    paid: ordered,
    shipped: arrivalOf(ordered),
  })
  const fetched = createCommunityOrder(shop, {
    user_id,
    buyer,
    leader: 8,
    address: home,
    goods: [[3013, 2]],
    paid: evening(5),
    shipped: arrivalOf(evening(5)),
    received: arrivalOf(evening(5)) + 3 * HOUR,
  })
  // The same leader as in both community orders above.
  leaders(shop).chosen.set(user_id, 8)
  const byRider = bought(118, 2, {
    express_type: 6,
    ...ago(HOUR),
    shipped: now() - 40 * MINUTE,
    address: home,
  })
  const tickets = bought(9, 2, {
    express_type: 3,
    ...ago(8 * HOUR),
    booked: { from: dayText(now() + 3 * DAY), name: nickName },
  })
  // `endOf` reads `to` before `from`, so this stay lasts through its second day, while the tickets
  // above end with their only day.
  const stay = bought(7, 1, {
    express_type: 3,
    ...ago(10 * DAY),
    booked: { from: dayText(now() + 7 * DAY), to: dayText(now() + 8 * DAY), name: '林小满' },
  })
  const forFree = bought(13, 1, {
    express_type: 3,
    order_type: 7,
    ...ago(12 * DAY),
    coupon_price: '128.00',
    pay_type: 'zero',
  })
  const { kinds, cards } = activityCards(shop)
  const [{ id: card, kind: kindId }] = cards
  const { covers } = kinds.find(({ id }) => id === kindId)!
  // Object keys that are whole numbers come in ascending order, so this is the lowest goods id the
  // card covers, not the first one written. An empty `covers` would throw here.
  const [[covered, price]] = Object.entries(covers)
  const { goods_price: regular } = find(Number(covered)).goods
  // The card pays the difference: a regular 68.00 against 50.00 with the card gives a
  // `card_saving` of 18.00.
  const withCard = bought(Number(covered), 1, {
    express_type: 3,
    ...ago(13 * DAY),
    pay_type: 'balance',
    card_saving: money(cents(regular) - cents(price)),
    cards: [card],
  })
  const refused = bought(119, 1, {
    express_type: 6,
    ...ago(14 * DAY),
    address: home,
    closed: true,
    refusal: '今天的红枣桂圆茶卖完了',
  })
  const dropped = bought(2, 1, { express_type: 3, created: now() - 15 * DAY, closed: true, pay_type: '' })

  const festive = shop.userCoupons.find(({ name }) => name === '双十一满减')
  const older = OLDER.map(([goodsId, count, pay_type], place) => {
    // Row 0 is 12 days old, row 1 is 20 days and an hour, row 10 is 92 days and an hour. The hours
    // vary by at most eight, less than the step of eight days, so each row stays older than the
    // one before.
    const since = (12 + place * 8) * DAY + (place % 9) * HOUR
    const isSent = kindOf(find(goodsId).goods).sending === 'chosen'
    // Spreading `false` adds nothing, so each condition only contributes its fields when it holds.
    // The youngest row is 12 days old, which keeps even a receipt two days after the order in the
    // past.
    return bought(goodsId, count, {
      ...ago(since),
      express_type: isSent ? 1 : 3,
      address: isSent ? home : null,
      pay_type,
      ...(isSent ? { shipped: now() - since + HOUR, received: now() - since + 2 * DAY } : {}),
      ...(!isSent && { received: now() - since + DAY }),
      ...(isSent && place % 4 === 1 && { points_money: '3.00' }),
      ...(goodsId === DEAREST && { coupon: festive, coupon_price: '30.00' }),
    })
  })

  // Nothing sorts these afterwards; the place here is the place in the history.
  return [
    ...[toPay, inGroup, byRider, toFetch, tickets, atLeader, onItsWay, finished, fetched, toUse],
    ...[withGifts, numbers, stay, forFree, withCard, refused, dropped, ...older],
  ]
}

/**
 * Ids count from 1, so the third name has id 3. As a `const` below its user, it is ready only once
 * the module has loaded.
 */
const options = (...names: string[]) => names.map((balanceone, index) => ({ id: index + 1, balanceone }))

/**
 * In cents, and repeated in the top-up text below: change both together.
 */
const [PAID_IN, GIFT] = [20_000, 3000]

/** Past orders have taken points and money, which was filled up in time, and have brought points. */
export const bookPast = (shop: Shop, orders: Order[]) => {
  const [user] = shop.users
  const paid = orders.filter((order) => order.paid && !order.closed)
  // Oldest first, because each balance check builds on the bookings before it. `filter` has made a
  // new array, so sorting leaves the caller's order alone.
  for (const order of paid.sort((one, other) => one.paid - other.paid)) {
    const [price, what] = [cents(order.pay_price), order.lines[0].goods_name]
    if (cents(order.points_money)) spendPoints(shop, user, cents(order.points_money), what, order.paid)
    if (order.pay_type === 'balance') {
      // Top-ups are dated an hour before the payment so that they count at that moment. With
      // 100.00 in the purse and a price of 500.00, two of them raise it to 330.00 and 560.00, and
      // 60.00 remains.
      while (balanceAt(shop, user, order.paid) < price) {
        changeBalance(shop, user, PAID_IN + GIFT, '充值 200.00 元，赠送 30.00 元', order.paid - HOUR)
      }
      changeBalance(shop, user, -price, what, order.paid)
    }
    // Points are dated by the receipt, not the payment; an order not yet received brings none.
    if (order.received) takePoints(shop, user, order, order.received)
  }
}
