/*
 * Takes goods from the cart or a product page to a paid order. A GET request for an order answers
 * with a preview, which reports faults in its fields so that the page can still be shown; a POST
 * request places the order and refuses on such faults. Both turn the request into order lines
 * priced from the shop's own listings, and amounts are added up in cents. Carts, addresses, ticket
 * holders and orders live in the shop and are narrowed to the caller before use. Placing runs its
 * checks first, then prices, pays, stores the order and finally empties the ordered rows from the
 * cart.
 */
import { CART_TABS, tabsOf } from '../../src/components/cart/tabs.ts'
import { kindOf, KINDS } from '../../src/components/goods/kinds.ts'
import { DAY, dayOf, dayText, HOUR, MINUTE, now } from '../clock.ts'
import { cents, currentGoods, dayPrice, feesOf, money } from '../prices.ts'
import { activityCards, isValid } from '../records/activityCards.ts'
import { DAY_FULL, dayWanted, placesAt } from '../records/appointments.ts'
import { bargains, isRunning, priceOf } from '../records/bargains.ts'
import { findListing, isForADay, isSold, PHONE_NUMBER, takesPoints } from '../records/goods.ts'
import { groupToJoin, isInGroup, needGroups } from '../records/groups.ts'
import { START_PRICE } from '../records/deliveryMenu.ts'
import { BY_LEADER } from '../records/communityOrders.ts'
import { leaderOf, leaders } from '../records/leaders.ts'
import { hasVariant, lineOf, needCount, skuOf } from '../records/orderLines.ts'
import { cities, sellersOf } from '../records/places.ts'
import { createHolder, type CartLine } from '../records/purchases.ts'
import { pointsToSpend } from '../records/purse.ts'
import type { Shop } from '../shop.ts'
import { Done, needUser, once, sentList, Refusal, type Call, type Routes, type Theme } from '../theme.ts'
import { askProvider, needSeenPrice } from '../payments.ts'
import type { Listing } from '../records/goods.ts'
import { couponsOf, cutOf, findCoupon, takes } from '../records/coupons.ts'
import {
  createOrder,
  isSent,
  soldFor,
  stillAllowed,
  totalOf,
  type Order,
  type OrderLine,
} from '../records/orders.ts'
import { CREDITED, needAvailable, pay } from '../records/deals.ts'
import { sentShops } from '../records/paidCarts.ts'
import { CLUB_CARD, memberCards, memberSaving } from '../records/membership.ts'
import { comingNights, freeRooms, nightsOf } from '../records/hotels.ts'
import { buyCard } from './membership.ts'
import { isOpenNow } from './shops.ts'
import { stockFault } from '../records/stock.ts'
import { findTable } from '../records/tables.ts'

/** Why a room can't be had for the nights that were chosen. */
const stayFault = ({ shop, params }: Call, { goods_id: goodsId, spec_sku_id: skuId, count }: OrderLine) => {
  // Returns the words of the first fault, or undefined if the stay is possible. The number of free
  // rooms must reach the count for the whole stay.
  const nights = nightsOf(params)
  if (!nights) return '请选择入住和离店日期'
  // Written as a negation so that dates which aren't numbers fail too, since every comparison with
  // NaN is false.
  if (!(nights.from >= dayOf() && nights.to > nights.from)) return '入住日期有误，请重新选择'
  return freeRooms(shop, { goodsId, skuId, ...nights }) < count
    ? '所选日期的房间已订完，请更换日期或房型'
    : undefined
}

/**
 * Reads the same calendar that the buyer sees, so what is shown as sold out can't be ordered.
 */
const ticketFault = (call: Call, { goods_id, spec_sku_id, count }: OrderLine) => {
  // The request has milliseconds, the calendar seconds.
  const day = Number(call.params.travel_date) / 1000
  const sold = ticketDays(call.shop, findListing(call, goods_id), spec_sku_id)
  // Days without a calendar_id aren't on sale. A missing or unknown date matches no day, counts as
  // 0 left and ends in the same fault.
  const left = sold.find(({ calendar_id: id, time_stamp: start }) => id && start === day)?.remainNum ?? 0
  return left < count ? '所选日期没有余票，请更换日期' : undefined
}

/** Why nobody expects the buyer on the days that he has chosen, or should have. */
const dayFault = (call: Call, line: OrderLine) => {
  // Sorts the goods by how they are dated: tickets by calendar, stays by nights, others by an
  // appointment at a store. Goods without an appointment at purchase give no fault.
  const { shop, params } = call
  if (isForADay(line)) return ticketFault(call, line)
  const listing = findListing(call, line.goods_id)
  // 1: it is chosen with the purchase, 2: later.
  const when = Number(listing.goods.is_pre_shopping)
  // A stay whose dates are chosen later has nothing to check yet.
  if (kindOf(line).isStay) return when === 2 ? undefined : stayFault(call, line)
  // Each package has a day of its own.
  if (when !== 1 || params.meal_data) return undefined
  const day = dayWanted(listing, params)
  if (!day) return '请选择预约日期'
  // The store must be one of those that sell these goods; an id from elsewhere counts as no
  // choice.
  if (!sellersOf(shop, listing).some(({ id }) => String(id) === params.id)) return '请选择预约门店'
  return placesAt(shop, listing.goods, day) ? undefined : DAY_FULL
}

/** Tickets cost what their day costs, a stay what its nights do. */
const bookedPrice = (line: OrderLine, params: Record<string, string>) => {
  // Gives the price of one piece. A room at 300.00 for three nights becomes 900.00; while no
  // nights are chosen, one night is reckoned.
  const { travel_date: from } = params
  if (kindOf(line).isStay) {
    return money(cents(line.price) * (nightsOf(params)?.count ?? 1))
  }
  // Without a date a ticket keeps its basic price, which lets a preview show something before a
  // day is picked.
  return from && isForADay(line) ? money(dayPrice(line.price, Number(from) / 1000)) : line.price
}

/** For one piece of what was bargained for. */
const bargainPrice = ({ shop, params, user }: Call, { goods_id, spec_sku_id, count }: OrderLine) => {
  // Undefined means no bargain price, and singleLine goes on to its next price. More than one
  // piece loses the bargain for all of them.
  if (params.order_type !== '5' || count > 1) return undefined
  // Just the caller's own bargains are searched, so the id of somebody else's gives no discount.
  const own = bargains(shop).filter(({ owner }) => owner.user_id === user?.user_id)
  const bargain = own.find(({ id }) => String(id) === params.group_id)
  // Goods and variant must both be those bargained for; otherwise a cheap variant's bargain could
  // pay for a dear one.
  const isMeant = bargain?.goods_id === goods_id && bargain.spec_sku_id === spec_sku_id
  return isMeant && isRunning(bargain) ? priceOf(bargain) : undefined
}

/** The first pieces cost members even less. */
const tierPrice = ({ user }: Call, { goods }: Listing) => {
  // Applies to members and to a step of type 1; anybody else gets undefined and the ordinary
  // price.
  const tier = goods.step_price?.find(({ type }) => Number(type) === 1)
  return tier && user?.is_member ? String(tier.member_step_price) : undefined
}

/**
 * The line for a purchase from the product page, used by the preview and by the order. The first
 * price found wins: bargain, then member step, then the price for the date. An absent or empty
 * goods_num counts as one piece.
 */
const singleLine = (call: Call) => {
  const { goods_id, goods_sku_id, goods_num, order_type } = call.params
  const listing = findListing(call, goods_id)
  const line = lineOf(listing, goods_sku_id, Number(goods_num || 1), order_type)
  return {
    ...line,
    price: bargainPrice(call, line) ?? tierPrice(call, listing) ?? bookedPrice(line, call.params),
  }
}

/** Whether some of the goods can be sent, fetched or brought. */
const isParcel = (lines: OrderLine[]) => lines.some((line) => kindOf(line).sending === 'chosen')

/**
 * One product that takes points is enough for the whole order.
 */
const takePoints = (call: Call, lines: OrderLine[]) =>
  lines.some(({ goods_id }) => takesPoints(findListing(call, goods_id)))

/**
 * Counts different merchants, not lines: three lines of two merchants give 2. The fees depend on
 * it, and so does the offer to fetch the goods.
 */
const merchantsOf = (lines: OrderLine[]) => new Set(lines.map(({ bus_id }) => bus_id)).size

// --- Addresses -------------------------------------------------------------------------------------------

const addressesOf = (call: Call) => {
  // The caller must be logged in, and other people's addresses are left out here, so an id from a
  // request can be looked up in the result.
  const { user_id: id } = needUser(call)
  return call.shop.addresses.filter(({ user_id: owner }) => owner === id)
}

/**
 * For previews: an id that isn't among the caller's addresses falls back to the default one.
 * needPlace is stricter and refuses such an id. Without a default the result is undefined.
 */
const chosenAddress = (call: Call) => {
  const own = addressesOf(call)
  return (
    own.find(({ address_id: id }) => String(id) === call.params.addressOrStore) ??
    own.find((one) => one.default)
  )
}

/**
 * Editing and deleting look up holders through this list, which keeps them off those of other
 * users.
 */
const ownHolders = (call: Call) => {
  const { user_id: id } = needUser(call)
  return call.shop.holders.filter(({ user_id: owner }) => owner === id)
}

/** Parcels go everywhere in the province, couriers everywhere in the city. */
const isInArea = (address: ReturnType<typeof chosenAddress>) =>
  address?.region.province === cities[0].province
/**
 * An absent address is in neither area, as undefined equals no name.
 */
const isInCity = (address: ReturnType<typeof chosenAddress>) => address?.region.city === cities[0].name
const OUTSIDE = '当前地址不在配送范围内，请重新选择'

// --- The cart --------------------------------------------------------------------------------------------

const cartNamed = ({ cart_type: kind, store_id: store, cgp }: Record<string, string>) => {
  // A user can have several carts at once: one for the community purchase, one for each kind and
  // store, as in store_wm 12, and one without a name. The same parameters must come with each
  // call, or it works on another cart.
  if (cgp === '1') return 'cgp'
  return kind ? `${kind} ${store}` : undefined
}

/** The lines of the cart that the call is about. */
export const cartOf = ({ shop, user, params }: Call) =>
  shop.cart.filter(({ user_id: owner, cart }) => owner === user?.user_id && cart === cartNamed(params))

/**
 * The form in which requests name cart lines, as 12_34. Goods without a variant end in the
 * underscore.
 */
const keyOf = ({ goods_id, goods_sku_id }: CartLine) => `${goods_id}_${goods_sku_id}`

/**
 * Adds or takes away pieces and answers with the number of pieces in this cart. The variant and
 * the stock are checked just when adding, so a line whose variant is gone can still be reduced.
 */
const changeCart = (call: Call, sign: 1 | -1) => {
  const { user_id } = needUser(call)
  const { goods_id, goods_sku_id = '', goods_num } = call.params
  // needCount gets the bare number before the sign is applied, so the direction comes from the
  // route and not from the request.
  const step = sign * needCount(Number(goods_num || 1))
  const listing = findListing(call, goods_id)
  if (!kindOf(listing.goods).entersCart) throw new Refusal('该商品不能加入购物车，请直接购买')
  if (step > 0 && !hasVariant(listing, goods_sku_id)) throw new Refusal('请选择商品规格')
  const stock = Number(skuOf(listing, goods_sku_id).stock_num)
  const held = cartOf(call).find((one) => one.goods_id === goods_id && one.goods_sku_id === goods_sku_id)
  // A new line starts at 0 and isn't in the cart yet; a refusal below therefore leaves no empty
  // line behind.
  const line = held ?? { user_id, goods_id, goods_sku_id, count: 0, cart: cartNamed(call.params) }
  // What is already held counts as well: with 3 in the cart and a stock of 4, adding 2 is refused
  // because 5 is more than 4.
  if (step > 0 && line.count + step > stock)
    throw new Refusal(held && stock ? '已在购物车中，没有更多库存了' : '库存不足')
  // Needed even when taking away. For goods not in the cart the line goes in, drops below 0 and is
  // cut out again; without this push indexOf would give -1 and splice would remove the last line
  // of the whole array.
  if (!held) call.shop.cart.push(line)
  line.count += step
  // A line with no pieces left disappears, so stored lines keep a positive count.
  if (line.count <= 0) call.shop.cart.splice(call.shop.cart.indexOf(line), 1)
  return new Done('成功', { cart_total_num: cartOf(call).reduce((sum, { count }) => sum + count, 0) })
}

/**
 * Groups follow the order of the shop's businesses, and those without rows are dropped. Ids are
 * compared as text because they may be numbers on one side. A row whose business isn't in the shop
 * appears in no group.
 */
const byBusiness = <Row extends { bus_id: unknown }>(call: Call, rows: Row[]) =>
  call.shop.businesses
    .map((business) => ({
      id: business.id,
      name: business.name,
      rows: rows.filter(({ bus_id: id }) => String(id) === String(business.id)),
    }))
    .filter(({ rows: own }) => own.length)

/** In the order of `cart_num`. */
const TAB_IDS = Object.values(CART_TABS).map(({ id }) => id)

/**
 * Shows the lines of one tab, but counts for all tabs, so that the page can label the others.
 * Without a type the parcel tab is shown.
 */
const cartLists = (call: Call) => {
  const { type = CART_TABS.parcel.id } = call.params
  const lines = cartOf(call).map((line) => ({ line, listing: findListing(call, line.goods_id) }))
  // Adds up pieces, not lines. tabsOf gives a list, so goods that belong to two tabs are counted
  // in both, and the counts may exceed the size of the cart.
  const countOf = (kind: string) =>
    lines.reduce((sum, { line, listing }) => sum + (tabsOf(listing.goods).includes(kind) ? line.count : 0), 0)
  const rows = lines
    .filter(({ listing }) => tabsOf(listing.goods).includes(type))
    .map(({ line, listing }) => {
      const { goods } = listing
      // hasVariant decides below whether this variant may be shown as it is; if not, goods_sku is
      // null. Goods no longer sold keep their variant but show a stock of 0.
      const sku = skuOf(listing, line.goods_sku_id)
      return {
        ...line,
        // Where there is nothing to choose.
        goods_sku_id: line.goods_sku_id || null,
        goods_name: goods.goods_name,
        image: goods.image,
        spec_type: goods.spec_type,
        goods_sku: hasVariant(listing, line.goods_sku_id)
          ? { goods_attr: sku.title ?? '', stock_num: isSold(listing) ? sku.stock_num : 0 }
          : null,
        goods_price: String(sku.goods_price),
        total_num: line.count,
        total_price: money(cents(sku.goods_price) * line.count),
        transport_type: String(goods.transport_type),
        iszt: goods.iszt,
        isexpress: goods.isexpress,
        run_errands: goods.run_errands,
        is_member_price: goods.is_member_price,
        bus_id: goods.bus_id,
      }
    })
  // The list and order_total_num cover the chosen tab, cart_num the whole cart.
  return {
    goods_list: byBusiness(call, rows).map(({ rows: goods_list, ...shop }) => ({ ...shop, goods_list })),
    cart_num: TAB_IDS.map(countOf),
    self_state: '1',
    express_state: '10',
    cart_open: '1',
    order_total_num: rows.reduce((sum, { total_num: count }) => sum + count, 0),
  }
}

/** Every line of one cart, whatever its kind. */
const wholeCart = (call: Call) => {
  // With no_login a caller without a user isn't refused here; cartOf then looks for lines whose
  // owner is undefined.
  if (!call.params.no_login) needUser(call)
  return cartOf(call).map((line) => {
    const listing = findListing(call, line.goods_id)
    const { goods } = listing
    const sku = skuOf(listing, line.goods_sku_id)
    return {
      goods_id: line.goods_id,
      goods_sku_id: line.goods_sku_id,
      total_num: line.count,
      goods_name: goods.goods_name,
      image: goods.image,
      goods_sales: goods.goods_sales,
      goods_price: money(cents(sku.goods_price)),
      goods_sku: { goods_attr: sku.title ?? '', goods_price: sku.goods_price, line_price: sku.line_price },
      // With the category above it, whose id its own begins with.
      category: goods.goods_category?.flatMap(({ category_id: id }) => [
        { category_id: String(id)[0] },
        { category_id: id },
      ]),
    }
  })
}

// --- What an order would cost ----------------------------------------------------------------------------

/** Groups, flash sales and bargains are cheap already. */
const WITHOUT_COUPONS = ['2', '3', '5']

/**
 * Both the previews and billOf get their coupons here, so one that isn't offered can't be redeemed
 * either.
 */
const usableCoupons = (call: Call, total: number, lines: OrderLine[]) =>
  WITHOUT_COUPONS.includes(call.params.order_type)
    ? []
    : couponsOf(call.shop, call.user).filter((coupon) => takes(coupon, total, lines))

/**
 * Both lists hold usable coupons, whatever the second name suggests: those with a bonus_id go
 * there, the others into the first.
 */
const offersFor = (call: Call, total: number, lines: OrderLine[]) => {
  const usable = usableCoupons(call, total, lines)
  return {
    coupon_list: usable.filter(({ bonus_id: envelope }) => !envelope),
    coupon_list_no: usable.filter(({ bonus_id: envelope }) => envelope),
  }
}

/** Whose cart it is, if it is a store's own. */
const storeOfCart = ({ shop, params: { cart_type: kind, store_id } }: Call) =>
  kind ? shop.businesses.flatMap((one) => one.store).find(({ id }) => String(id) === store_id) : undefined

/** Why its store doesn't bring it now, or not so little. */
const deliveryFault = (call: Call, lines: OrderLine[]) => {
  // The rules below are for one kind of cart; every other order passes.
  if (call.params.cart_type !== 'store_wm') return undefined
  const store = storeOfCart(call)
  if (store && !isOpenNow(call.shop, store)) return '商家休息中，请在营业时间内下单'
  // The goods alone must reach the minimum, since fees aren't part of totalOf.
  return totalOf(lines) < cents(START_PRICE) ? `满 ${Number(START_PRICE)} 元起送，再选几样吧` : undefined
}

/**
 * The part that previews of one product and of a cart have in common. Faults found here are put
 * into error_msg rather than thrown, so the buyer still sees the order and can correct it.
 */
const previewOf = (call: Call, lines: OrderLine[]) => {
  const user = needUser(call)
  const total = totalOf(lines)
  const address = chosenAddress(call)
  const hasParcel = isParcel(lines)
  // Without an address this stays falsy: nothing is called too far while the place is unknown.
  const isTooFar = call.params.cart_type === 'store_wm' && address && !isInCity(address)
  const error_msg =
    stockFault(call.shop, lines, call.params.order_type === '2') ??
    deliveryFault(call, lines) ??
    (isTooFar ? OUTSIDE : undefined)
  // Before anybody has said where to, nothing is charged for it.
  const [parcel, courier] = [1, 6].map((way) =>
    feesOf(hasParcel && address ? way : undefined, total, merchantsOf(lines)),
  )
  // Parcel and courier fees are both given, as the way isn't chosen yet. Goods of several
  // merchants keep self_state open because a common store isn't required; goods of one merchant
  // need a store that has them all.
  return {
    order_total_price: money(total),
    express_price: parcel.express_price,
    packing_fee: courier.packing_fee,
    express_city_price: courier.express_price,
    express_state: '10',
    // Each may close the only way that there is.
    self_state: merchantsOf(lines) !== 1 || storesFor(call, lines).length ? '1' : '0',
    city_delivery_state: !address || isInCity(address) ? '1' : '0',
    exist_address: addressesOf(call).length > 0,
    address: address ?? null,
    intra_region: isInArea(address) ? 1 : 0,
    rule_success: 1,
    has_error: Boolean(error_msg),
    error_msg,
    user_info: { name: user.nickName, mobile: user.mobile, integral: user.integral },
    ...offersFor(call, total, lines),
    ...(takePoints(call, lines) && {
      user_integral: user.integral,
      max_integral: pointsToSpend(user),
      max_rebate_money: money(pointsToSpend(user)),
    }),
    member_coupon_price: money(
      user.is_member
        ? lines.reduce((sum, line) => sum + memberSaving(findListing(call, line.goods_id)) * line.count, 0)
        : 0,
    ),
    order_form: { user_name: '1', phone: '1', remark: '1' },
    bind_reg: leaderOf(call),
    display_protocol: 1,
    after_title: '商品不退款协议',
    after_agreement:
      '<p>本商品为现做或限时商品，下单后不支持退款。</p><p>如遇质量问题，请在 24 小时内联系商家。</p>',
  }
}

/**
 * The id of the business whose preview of a single product carries the bank offer.
 */
const TEA_HOUSE = 7

/** Its words change with every minute, and the offer doesn't. */
const bankOffer = () => ({
  bank_name: ['hzbank', '杭州银行'],
  type: 10,
  discount_type: 1,
  reduce_money: '5.00',
  content: `杭州银行卡立减5元，${60 - Math.floor((now() % HOUR) / MINUTE)}分钟后结束`,
})

/** A variant that is gone isn't replaced by another one. */
const variantFault = (listing: Listing, id: unknown) =>
  hasVariant(listing, id) ? undefined : `“${listing.goods.goods_name}”的所选规格已下架，请重新选择`

/**
 * The variant isn't refused here as it is in an order: a fault is merely reported, so the page can
 * open and let the buyer choose again.
 */
const previewSingle = (call: Call) => {
  const listing = findListing(call, call.params.goods_id)
  const [goods, { more }] = [currentGoods(listing), listing]
  const line = singleLine(call)
  const isBooking = kindOf(goods).isBooked
  // Before a room's nights are chosen nothing is wrong yet.
  const roomFault = kindOf(goods).isStay && nightsOf(call.params) && stayFault(call, line)
  // Before a variant is chosen there is nothing to complain about, so the check waits for an id.
  const { goods_sku_id: chosen } = call.params
  const fault = (chosen && variantFault(listing, chosen)) || roomFault
  // The fault of the variant or the room is spread after the common part and replaces any message
  // from there. Limits, accounts, groups and the bank offer add their keys just where they apply.
  return {
    ...previewOf(call, [line]),
    ...(fault && { has_error: true, error_msg: fault }),
    goods_list: [
      {
        ...goods,
        goods_attr: line.goods_attr,
        id_card: [KINDS.scenicSpot, KINDS.route].includes(kindOf(goods)) ? 1 : 0,
        is_calendar_price: isBooking ? 1 : 0,
        meal_is_show_stock: 1,
        ...(kindOf(goods).isTopUp && {
          yqd_template: JSON.stringify(listing.accounts ?? [PHONE_NUMBER]),
        }),
      },
    ],
    ...(goods.limit_buy === 10 && { max_buy_num: stillAllowed(call, goods.goods_id, goods.limit_num) }),
    bus_id: line.bus_id,
    ...(Number(line.bus_id) === TEA_HOUSE && { bank: bankOffer() }),
    is_reservation_many: kindOf(goods).isStay ? 1 : '',
    store: storesFor(call, [line])[0],
    ...(more.groupData && {
      groups: { ...more.groupData, is_commander: call.params.groups_group_id ? 0 : 1 },
    }),
  }
}

/**
 * Keys that are no longer in the cart are skipped. Without cart_indexes the only key is empty
 * text, which matches nothing because each line's key has an underscore.
 */
const chosenLines = (call: Call) => {
  const keys = (call.params.cart_indexes ?? '').split(',')
  return cartOf(call).filter((line) => keys.includes(keyOf(line)))
}

const CART_CHANGED = '购物车中的商品已变化，请重新选择'

/** Where all of it can be fetched. */
const storesFor = (call: Call, goods: { goods_id: unknown }[]) =>
  goods
    .map(({ goods_id: id }) => sellersOf(call.shop, findListing(call, id)))
    .reduce((stores, own) => stores.filter((store) => own.includes(store)))

/** All variants of these goods together. */
const piecesOf = (lines: OrderLine[], goodsId: number) =>
  lines.reduce((sum, { goods_id, count }) => sum + (goods_id === goodsId ? count : 0), 0)

/**
 * Compared as a number, so 1 and its text form both count.
 */
const isForMembers = (call: Call, goodsId: unknown) =>
  Number(findListing(call, goodsId).goods.member_exclusive) === 1

/** Why this person can't have them, or not so many. */
const allowanceFault = (call: Call, lines: OrderLine[]) => {
  // Returns the first fault or undefined. flatMap drops the empty list of a line without fault and
  // keeps the text of one that has any.
  const { order_type } = call.params
  return lines.flatMap(({ goods_id }) => {
    const { goods, more } = findListing(call, goods_id)
    // Comes before the limits, so someone who isn't a member is told about membership and not
    // about quantities.
    if (isForMembers(call, goods_id) && !call.user?.is_member)
      return '该商品为会员专属商品，请先开通会员再购买'
    // Variants are added up: two lines with 2 and 1 pieces of the same goods make 3, which exceeds
    // a limit of 2 although neither line does.
    const count = piecesOf(lines, goods_id)
    // Groups have limits of their own, and a bargain is for one piece.
    const isLimited = goods.limit_buy === 10 && !['2', '5'].includes(order_type)
    // For a group purchase the group's limit is used, and isInGroup selects the earlier orders
    // that count towards it.
    const group = order_type === '2' ? more.groupData : undefined
    const isOver =
      (isLimited && count > stillAllowed(call, goods_id, goods.limit_num)) ||
      (group?.is_limit === 1 && count > stillAllowed(call, goods_id, group.limit_num, isInGroup))
    return isOver ? '购买数量已达上限' : []
  })[0]
}

/**
 * Reads the chosen rows anew from the cart, so counts come from there and not from the request.
 */
const previewCart = (call: Call) => {
  const chosen = chosenLines(call)
  // An empty choice is refused at once; the steps below need at least one line.
  if (!chosen.length) throw new Refusal(CART_CHANGED, 2)
  const lines = chosen.map((line) => lineOf(findListing(call, line.goods_id), line.goods_sku_id, line.count))
  const error_msg =
    chosen.map((line) => variantFault(findListing(call, line.goods_id), line.goods_sku_id)).find(Boolean) ??
    allowanceFault(call, lines)
  // Adds the names under which the page expects the variant and the count, beside those of an
  // order line.
  const rows = lines.map((line) => ({
    ...line,
    buy_and_give_rules: findListing(call, line.goods_id).goods.buy_and_give_rules,
    goods_sku: { goods_attr: line.goods_attr },
    goods_sku_id: line.spec_sku_id,
    total_num: line.count,
  }))
  // Every merchant shows the courier's fee for itself, so the total is given as 0 and the number
  // of merchants left out. previewOf works out the fee for the whole order.
  const { express_price: express_city_price, packing_fee } = feesOf(chosenAddress(call) ? 6 : undefined, 0)
  const { cart_type, matter_id } = call.params
  // In a table's cart the desk follows the store's name, so the guest sees where the food will be
  // brought.
  const desk = cart_type === 'store_scan' ? ` ${findTable(call.shop, matter_id).desk}` : ''
  // Undefined for a cart that belongs to no store; the group then keeps the merchant's name.
  const kitchen = storeOfCart(call)
  const goods_list = byBusiness(call, rows).map(({ rows: own, ...shop }) => {
    // Asked for each merchant's goods alone, whereas previewOf looks for a store that has
    // everything.
    const stores = storesFor(call, own)
    return {
      ...shop,
      ...(kitchen && { name: kitchen.name + desk }),
      goods_list: own,
      // Where there are several, one is proposed.
      store: stores.length > 1 ? stores[0] : null,
      total_price: money(totalOf(own)),
      express_city_price,
      packing_fee,
    }
  })
  // A missing variant or an exceeded limit is spread later than the common part and so takes the
  // place of its message.
  return { ...previewOf(call, lines), ...(error_msg && { has_error: true, error_msg }), goods_list }
}

// --- Ordering and paying ---------------------------------------------------------------------------------

/** Orders of card numbers and passwords. */
export const CARDS = 4
/**
 * Turns the text of a request into a known way. Other values find nothing, and an order for goods
 * that can be sent then falls back to 1.
 */
const EXPRESS_TYPES: Record<string, number> = { 1: 1, 2: 2, 6: 6 }

/** Whether goods for which the buyer chooses a way can go on this one. */
const reaches = (call: Call, line: OrderLine, express_type: number) => {
  // Goods without a choice of ways pass at once. For the others the way must be switched on in
  // their listing; a way that has no entry below is refused for them.
  const { isexpress, iszt, run_errands } = findListing(call, line.goods_id).goods
  const isOffered = { 1: isexpress, 2: iszt, 6: run_errands }[express_type]
  return kindOf(line).sending !== 'chosen' || Boolean(isOffered)
}

/**
 * Hands the line back so that it can be used inside an expression. Without an id nothing is
 * checked, as there is no choice that could have gone.
 */
const needVariant = (call: Call, line: OrderLine, id: unknown) => {
  const fault = id ? variantFault(findListing(call, line.goods_id), id) : undefined
  if (fault) throw new Refusal(fault)
  return line
}

/**
 * Understands three kinds of request, tried in this order: packages in meal_data, cart rows in
 * goods_list, and a single product in the parameters themselves.
 */
const orderedLines = (call: Call) => {
  const { params } = call
  const lineFor = (
    { goods_id, goods_sku_id: id }: { goods_id: string; goods_sku_id: string },
    num: unknown,
  ) => {
    // The price comes from the listing and the dates. Bargains and member steps belong to a single
    // purchase and are applied in singleLine.
    const line = lineOf(findListing(call, goods_id), id, Number(num), params.order_type)
    return { ...needVariant(call, line, id), price: bookedPrice(line, params) }
  }
  if (params.meal_data) {
    // Packages arrive encoded, each with its own goods, variant and number.
    const packages = sentList<{ goods_id: string; num: number; goods_sku_id: string }>(
      params.meal_data,
      'base64',
    )
    return packages.map((one) => lineFor(one, one.num))
  }
  // Without a list it is a purchase from the product page, which must be priced as its preview
  // was.
  if (!params.goods_list) return [needVariant(call, singleLine(call), params.goods_sku_id)]
  // The rows are sent grouped by merchant; the lines of an order are one flat list.
  return sentShops(params).flatMap(({ goods_list: rows }) => rows.map((row) => lineFor(row, row.goods_num)))
}

/** Each merchant's goods, with the address or the store where the buyer receives them. */
const receiptsOf = ({ params }: Call) => {
  // A single purchase is given the same shape as a cart, with one receipt, so needPlace handles
  // both alike.
  const { goods_list, goods_id, addressOrStore } = params
  return goods_list ? sentShops(params) : [{ addressOrStore, goods_list: [{ goods_id }] }]
}

/** What was chosen may be gone by now, or too far away. */
const needPlace = (call: Call, express_type: number) => {
  // Finds the address, the store and the table of an order, and refuses if the way can't be
  // carried out with them.
  const { cart_type, matter_id } = call.params
  const table = cart_type === 'store_scan' ? findTable(call.shop, matter_id) : undefined
  const receipts = receiptsOf(call)
  // The first receipt decides for the order. The same field holds an address id when goods are
  // sent and a store id when they are fetched.
  const chosen = String(receipts[0]?.addressOrStore ?? '')
  const goesOut = isSent({ express_type })
  // An address that was named must still exist: a deleted one isn't replaced by the default, or
  // the goods might go somewhere unexpected. The default is for requests that name none.
  const address =
    (goesOut &&
      addressesOf(call).find((one) => (chosen ? String(one.address_id) === chosen : one.default))) ||
    null
  const stores = call.shop.businesses.flatMap(({ store }) => store)
  // A table settles the store. Otherwise a sent order takes store_id, and one that is fetched the
  // place that was chosen.
  const from = table?.store_id ?? (goesOut ? call.params.store_id : chosen)
  const store = stores.find(({ id }) => String(id) === String(from))
  if (goesOut && !address) throw new Refusal(chosen ? '收货地址已失效，请重新选择' : '请选择收货地址')
  // Way 6 must stay within the city; for the others the province is enough.
  if (address && !(express_type === 6 ? isInCity : isInArea)(address)) throw new Refusal(OUTSIDE)
  // Each merchant's goods are checked against their own store. A receipt that names no place
  // passes.
  const isSoldThere = ({ addressOrStore: place, goods_list }: (typeof receipts)[number]) =>
    !place || storesFor(call, goods_list).some(({ id }) => String(id) === String(place))
  if (express_type === 2 && !receipts.every(isSoldThere))
    throw new Refusal('所选门店不能自提全部商品，请更换门店或分开下单')
  // It goes where its buyer has lived when he bought it, whatever he writes into his address book later.
  return { address: address && { ...address }, store, table }
}

/** Pays an order from the balance, or gives what a provider would need; the sample has none, so it rehearses. */
export const payOrder = ({ shop, params: { pay_type: method } }: Call, order: Order) => {
  const { order_id } = order
  // Comes before any payment, so that nothing is charged for an order that can't be fulfilled.
  needAvailable(shop, order)
  const isFree = !cents(order.pay_price)
  // An order that costs nothing is settled at once whatever the method, since there is no amount
  // to ask a provider for. The extra status tells the page so.
  if (isFree || method === 'balance') {
    pay(shop, order, isFree ? 'zero' : method)
    return { order_id, ...(isFree && { status: 1 }) }
  }
  // The method is noted but the order isn't marked as paid here.
  order.pay_type = method
  return { order_id, payment: askProvider(order_id, method) }
}

/** The nights of a stay, or the day of a ticket. */
const bookedDays = ([line]: OrderLine[], params: Record<string, string>): Order['booked'] => {
  // Looks at the first line alone. A stay without nights yet, or goods without a date, yield
  // undefined.
  const nights = kindOf(line).isStay ? nightsOf(params) : undefined
  const name = params.user_name
  if (nights) return { from: dayText(nights.from), to: dayText(nights.to), name }
  return isForADay(line) ? { from: dayText(Number(params.travel_date) / 1000), name } : undefined
}

/** Prepaid cards of the buyer that pay for a day, a night or a trip: one for each piece. */
const cardsFor = (call: Call, [line]: OrderLine[]) => {
  // Without card ids the result is undefined and billOf goes on with the ordinary price.
  const ids = (call.params.card_id ?? '').split(',').filter(Boolean)
  if (!ids.length) return undefined
  const { cards, kinds } = activityCards(call.shop)
  // A card must be named, belong to the caller and be valid; others are ignored here and missed in
  // the count below.
  const own = cards.filter(
    (card) => ids.includes(String(card.id)) && card.holder === call.user?.user_id && isValid(card),
  )
  const prices = own
    .slice(0, line.count)
    .map(({ kind }) => kinds.find(({ id }) => id === kind)?.covers[line.goods_id])
  // Refuses if a card doesn't cover these goods or if there are too few: two pieces with one card
  // fail.
  if (prices.includes(undefined) || own.length < line.count) throw new Refusal('活动卡不可用，请重新选择')
  // Anything but a stay counts as one day.
  const days = (kindOf(line).isStay && nightsOf(call.params)?.count) || 1
  // Two cards at 50.00 each for two nights give (5000 + 5000) * 2 = 20000 cents.
  return { cards: own, price: prices.reduce((sum, price) => sum + cents(price), 0) * days }
}

/** What an order costs: fees come on top, and what lowers the price is taken off in this order. */
const billOf = (call: Call, lines: OrderLine[], express_type: number): Partial<Order> => {
  // Returns amounts as text. Used before the order exists, and its pay_price is what needSeenPrice
  // compares.
  const { params } = call
  const { order_type, groups_group_id: joined, memberCard, coupon_id } = params
  const total = totalOf(lines)
  const { express_price, packing_fee } = feesOf(express_type, total, merchantsOf(lines))
  const shared = { total_price: money(total), express_price, packing_fee }
  const covered = cardsFor(call, lines)
  if (covered) {
    // With cards the bill ends here, so points, coupons and member savings don't apply. Goods for
    // 600.00 covered at 200.00 save 400.00.
    const card_saving = money(total - covered.price)
    return {
      ...shared,
      pay_price: money(covered.price),
      cards: covered.cards.map(({ id }) => id),
      card_saving,
    }
  }

  const listings = lines.map((line) => ({ ...findListing(call, line.goods_id), count: line.count }))
  // A membership card can be bought along with the goods. Its saving counts for this order
  // already, and its price is added at the end.
  const card = memberCards.find(({ card_id: id }) => String(id) === memberCard)
  // Members save on ordinary purchases, order_type 1; group, flash sale and bargain prices aren't
  // lowered further.
  const saves = order_type === '1' && (card || call.user?.is_member)
  const saved = listings.reduce((sum, listing) => sum + memberSaving(listing) * listing.count, 0)
  // The founder's discount is for whoever opens a group. Joining sends the group's id and so gets
  // none.
  const group = order_type === '2' && !joined ? listings[0].more.groupData : undefined
  const usesPoints = takePoints(call, lines) && params.is_integral_rebate === '1'

  // What is left to pay for the goods; each reduction works on the remainder of the one before it.
  let goods = total
  // Returns what could really be taken off, so the goods can't fall below 0: with 3000 left, a
  // reduction of 5000 takes 3000.
  const take = (amount: number) => {
    const cut = Math.min(goods, amount)
    goods -= cut
    return cut
  }
  const forMembers = take(saves ? saved : 0)
  // A point is worth one cent here, so the number of points is taken off directly.
  const points = take(usesPoints ? pointsToSpend(needUser(call)) : 0)
  const forLeader = take(cents(group?.commander_discount))
  // Whether the coupon may be used is judged by the full total, but its cut is worked out from
  // what is left after the other savings.
  const coupon = findCoupon(usableCoupons(call, total, lines), coupon_id)
  // Empty text and 0 mean that no coupon was chosen. A chosen one that no longer applies is
  // refused instead of quietly raising the price.
  if (Number(coupon_id) && !coupon) throw new Refusal('优惠券不可用，请重新选择')
  const isForFreight = coupon?.coupon_type === 30
  // A coupon of type 30 lowers the delivery fee by no more than that fee and leaves the goods and
  // the packing as they are.
  const cut = isForFreight
    ? Math.min(cents(express_price), cents(coupon?.reduce_price))
    : take(cutOf(coupon, goods))
  const fees = cents(express_price) + cents(packing_fee) - (isForFreight ? cut : 0)
  // Goods for 10000 less 500 for members, 1000 in points and a coupon of 2000 leave 6500; with 800
  // for delivery and 200 for packing, 7500 are to be paid.
  return {
    ...shared,
    points_money: money(points),
    coupon_price: money(cut),
    // One that takes nothing off stays with its owner.
    coupon: cut ? coupon : undefined,
    pay_price: money(goods + fees + cents(card?.card_price)),
    ...(saves && { member_saving: money(forMembers) }),
    ...(group && { founder_saving: money(forLeader) }),
    ...(card && { card_price: String(card.card_price) }),
  }
}

/** Whether it holds what is ordered. A single variant goes by any id. */
const holds = (call: Call, { goods_id, goods_sku_id, count }: CartLine, line: OrderLine) =>
  Number(goods_id) === line.goods_id &&
  count === line.count &&
  (goods_sku_id === line.spec_sku_id || findListing(call, goods_id).goods.sku.length === 1)

/** The rows of the cart that an order takes: one for each of its lines. */
const orderedRows = (call: Call, lines: OrderLine[]) => {
  // A purchase that doesn't come from the cart takes no rows from it.
  if (!call.params.goods_list) return []
  const own = cartOf(call)
  // Being a set, it counts a row once even if two lines match it, so the comparison below notices
  // the shortage.
  const rows = new Set(lines.flatMap((line) => own.find((row) => holds(call, row, line)) ?? []))
  // Fails if a line has no row with the same goods and count, for instance because the order was
  // placed already or the cart was changed on another device.
  if (!rows.size || rows.size < lines.length) throw new Refusal(CART_CHANGED, 2)
  return [...rows]
}

/** Whether each account is named to which something is credited. */
const hasAccounts = (call: Call, { goods_id }: OrderLine) => {
  // Listings without accounts of their own ask for one phone number.
  const { accounts = [PHONE_NUMBER] } = findListing(call, goods_id)
  const given = (call.params.yqd_template ?? '').split(',').filter(Boolean)
  // Empty entries were dropped, so a field left blank makes the numbers differ.
  return given.length === accounts.length
}

/**
 * Checks the whole order before it changes anything in the cart or the list of orders, so a
 * refusal on the way leaves both as they were. The order of the checks also decides which message
 * a buyer sees first.
 */
const place = once((call) => {
  const user = needUser(call)
  const { params, shop } = call
  if (shop.wantsRealNames && !user.real_name) throw new Refusal('请先完成实名认证，再下单')
  const lines = orderedLines(call)
  // Comes before the test for empty lines, so an empty list from a cart is answered as a changed
  // cart.
  const rows = orderedRows(call, lines)
  if (!lines.length) throw new Refusal('请选择要购买的商品')
  // Both calls stand here for their checks; what they return isn't used.
  if (params.groups_group_id) groupToJoin(shop, params.groups_group_id, params.goods_id, user.user_id)
  else if (params.order_type === '2') needGroups(findListing(call, params.goods_id))
  const excess = allowanceFault(call, lines)
  if (excess) throw new Refusal(excess)
  if (lines.some((line) => kindOf(line).isTopUp && !hasAccounts(call, line)))
    throw new Refusal('请填写完整的充值账号')
  // The preview has shown these faults, but time has passed: the store may have closed or the day
  // filled up.
  const fault = deliveryFault(call, lines) ?? lines.map((line) => dayFault(call, line)).find(Boolean)
  if (fault) throw new Refusal(fault)
  const isCard = lines.some(({ goods_id }) => findListing(call, goods_id).isCard)
  const isForNeighbours = params.cgp === '1' || lines.some((line) => kindOf(line).byLeader)
  // The way follows from the goods and the request is heard just where there is a choice. Leaders
  // come first, then goods that can be sent, with 1 as the default, then cards and credited goods;
  // what remains gets 3.
  const express_type = isForNeighbours
    ? BY_LEADER
    : isParcel(lines)
      ? (EXPRESS_TYPES[params.express_type] ?? 1)
      : isCard || lines.some((line) => kindOf(line).isTopUp)
        ? CREDITED
        : 3
  if (lines.some((line) => !reaches(call, line, express_type)))
    throw new Refusal('所选配送方式不可用，请重新选择')
  // Looked up by the buyer's id. Orders that go another way carry no leader.
  const leader = express_type === BY_LEADER ? leaders(shop).chosen.get(user.user_id) : undefined
  if (express_type === BY_LEADER && !leader) throw new Refusal('亲，您还没有绑定团长哦！')
  const bill = billOf(call, lines, express_type)
  // Checked before the order is made, with the price as worked out just now and not one taken from
  // the request.
  needSeenPrice(params, cents(bill.pay_price))
  // The place is settled inside this call and may still refuse; at that point nothing has been
  // paid.
  const order = createOrder({
    ...bill,
    user_id: user.user_id,
    lines,
    express_type,
    leader,
    order_type: isCard ? CARDS : Number(params.order_type) || 1,
    ...needPlace(call, express_type),
    remark: params.remark ?? '',
    asked: params,
    buyer: { name: params.user_name ?? user.nickName, phone: params.phone ?? user.mobile },
    booked: bookedDays(lines, params),
  })
  // Runs before the order is stored, so if payment throws, no order is listed and the cart keeps
  // its rows.
  const answer = payOrder(call, order)
  shop.orders.unshift(order)
  // Rows are removed by identity, which leaves the buyer's other rows and everybody else's carts
  // alone.
  shop.cart = shop.cart.filter((row) => !rows.includes(row))
  return answer
})

/**
 * Ninety nights from the hotel's rooms, in the same shape as ticket days. A full night has an
 * empty calendar_id.
 */
const pricedNights = ({ shop, params }: Call, { goods }: Listing) =>
  comingNights(shop, Number(goods.goods_id), 90, params.attr_id).map(({ day, left }, index) => ({
    calendar_id: left ? 9000 + index : '',
    date: dayText(day).replaceAll('-', ''),
    salePrice: Number(goods.goods_price),
    remainNum: left,
    time_stamp: day,
  }))

/**
 * Stays and tickets share a route, so the kind of goods decides which calendar is given.
 */
const pricedDays = (call: Call) => {
  const listing = findListing(call, call.params.goods_id)
  if (kindOf(listing.goods).isStay) return pricedNights(call, listing)
  return ticketDays(call.shop, listing, call.params.attr_id)
}

/**
 * Tickets to begin with, for each day and variant; those sold are subtracted in ticketDays.
 */
const PLACES = 12

/** Each kind of ticket is sold out on other days. */
const ticketDays = (shop: Shop, listing: Listing, skuId: string) => {
  const sku = skuOf(listing, skuId)
  // The variant's position shifts its sold-out days: the first has none at index 5, 12 and 19, the
  // second at 1, 8 and 15.
  const place = listing.goods.sku.findIndex(({ spec_sku_id: id }) => id === sku.spec_sku_id)
  return Array.from({ length: 45 }, (_, index) => {
    const day = dayOf() + index * DAY
    const line = { goods_id: Number(listing.goods.goods_id), spec_sku_id: String(sku.spec_sku_id) }
    // Every ninth day, from index 8 on, has an empty calendar_id and isn't on sale. Otherwise 12
    // tickets with 5 sold leave 7, and the number can't go below 0. dayPrice is in cents, so it is
    // divided by 100.
    return {
      calendar_id: index % 9 === 8 ? '' : 9000 + index,
      date: dayText(day).replaceAll('-', ''),
      salePrice: dayPrice(sku.goods_price, day) / 100,
      remainNum: (index + 4 * place) % 7 === 5 ? 0 : Math.max(0, PLACES - soldFor(shop, line, day)),
      time_stamp: day,
    }
  })
}

const routes: Routes = {
  'cart/add': (call) => changeCart(call, 1),
  'cart/sub': (call) => changeCart(call, -1),
  'cart/cartAll': wholeCart,
  'cart/getCartAllData': (call) => {
    const rows = wholeCart(call)
    // Multiplies in cents and formats once at the end, which avoids rounding errors. For
    // line_price, goods without an old price count with their current one, so the sum isn't too
    // low.
    const sumOf = (price: (row: (typeof rows)[number]) => unknown) =>
      money(rows.reduce((sum, row) => sum + cents(price(row)) * row.total_num, 0))
    return {
      total_num: rows.reduce((sum, { total_num: count }) => sum + count, 0),
      goods_price: sumOf(({ goods_price: price }) => price),
      line_price: sumOf(({ goods_sku: sku }) => (cents(sku.line_price) ? sku.line_price : sku.goods_price)),
    }
  },
  'cart/clear': (call) => {
    needUser(call)
    const own = cartOf(call)
    // Replaces the array, so code that held on to the old one would not see the change.
    call.shop.cart = call.shop.cart.filter((line) => !own.includes(line))
    return new Done('')
  },
  'cart/delete': (call) => {
    needUser(call)
    const keys = (call.params.cart_key ?? '').split(',')
    const own = cartOf(call)
    // A line stays if it is in another cart or isn't named. Both tests are needed, as other users'
    // lines can have the same key.
    call.shop.cart = call.shop.cart.filter((line) => !own.includes(line) || !keys.includes(keyOf(line)))
    return new Done('已移除')
  },
  'cart/defaultCheck': (call) => {
    needUser(call)
    const { cart_num: counts } = cartLists(call)
    const { inStore, pickUp, parcel, courier } = CART_TABS
    // The first tab in this preference that holds anything is opened, and the parcel tab if the
    // cart is empty. Counts are found by the position of the id in TAB_IDS.
    const [check = parcel.id] = [parcel, pickUp, inStore, courier]
      .map(({ id }) => id)
      .filter((kind) => counts[TAB_IDS.indexOf(kind)])
    return { default_check: check }
  },
  'cart/lists': (call) => {
    needUser(call)
    return cartLists(call)
  },
  'order/buyNow': (call) => {
    if (!call.isPost) {
      // Someone who isn't a member is sent a message instead of a preview for exclusive goods.
      // Login is required here just for those, as the first condition ends the test for others.
      const isClosed = isForMembers(call, call.params.goods_id) && !needUser(call).is_member
      return isClosed ? new Done('member') : previewSingle(call)
    }
    // A membership card without goods is a purchase of its own; together with goods it goes
    // through place, and billOf adds its price.
    return call.params.memberCard && !call.params.goods_id ? buyCard(call) : place(call)
  },
  'order/cart': (call) => {
    needUser(call)
    if (call.isPost) return place(call)
    // Packages come as the order that they would be.
    return call.params.meal ? previewOf(call, orderedLines(call)) : previewCart(call)
  },
  'form.form/goodsFormDetail': () => ({ form_id: '', value: [] }),
  'goods/getVerificationTimeRange': (call) => ({
    daily_limit: 8,
    // Hotels take their guests in at any time.
    ...(!kindOf(findListing(call, call.params.goods_id).goods).isStay && {
      limit_start_time: '10:00',
      limit_end_time: '21:00',
    }),
  }),
  'member.Member/getOrderCard': (call) => {
    const { goods_id } = call.params
    // With goods_id the saving is for one piece, otherwise for all chosen rows of the cart with
    // their counts.
    const saving = goods_id
      ? memberSaving(findListing(call, goods_id))
      : chosenLines(call).reduce(
          (sum, row) => sum + memberSaving(findListing(call, row.goods_id)) * row.count,
          0,
        )
    // Where membership would save nothing, no cards are proposed.
    const hasOffer = saving > 0
    return {
      cardList: hasOffer ? memberCards.slice(0, 2) : [],
      coupon_price: saving / 100,
      member_info: { is_member: call.user?.is_member ?? 0 },
      member_data: { card_title: CLUB_CARD },
    }
  },
  'ticket.ticket/getTicketPrice': pricedDays,
  'ticket.ticket/getUserName': ownHolders,
  'ticket.ticket/editUserName': (call) => {
    const { user_id } = needUser(call)
    const { info_id, name, phone, credit_no = '' } = call.params
    if (!name || !phone) throw new Refusal('请填写姓名和手机号')
    // An id that isn't among the caller's own holders finds nothing, and the data is then saved as
    // a new holder.
    const holder = ownHolders(call).find(({ info_id: id }) => String(id) === info_id)
    if (holder) {
      holder.name = name
      holder.phone = phone
      holder.credit_no = credit_no
    } else call.shop.holders.push(createHolder({ user_id, name, phone, credit_no }))
    return new Done('已保存')
  },
  'ticket.ticket/delUserName': (call) => {
    const own = ownHolders(call)
    // Holders of other users stay even if the request names their id; the answer is the same
    // whether or not something was removed.
    call.shop.holders = call.shop.holders.filter(
      (holder) => !own.includes(holder) || String(holder.info_id) !== call.params.info_id,
    )
    return new Done('已删除')
  },
}

export default { routes } satisfies Theme
