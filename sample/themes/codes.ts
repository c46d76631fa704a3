import { now, timeText } from '../clock.ts'
import { money } from '../prices.ts'
import type { Store } from '../records/businesses.ts'
import { handOver, isUnderWay } from '../records/deals.ts'
import { countersOf } from '../records/giftCodes.ts'
import {
  beginOf,
  codesOfLine,
  endOf,
  isHeld,
  isUsable,
  keptOf,
  keptPart,
  merchantsPart,
  paidFor,
  piecesIn,
  rowsOf,
  sortedCodes,
  totalOf,
  type Code,
  type Handover,
  type Order,
} from '../records/orders.ts'
import { deskCode, findParking, moveCar, parkingRecord, type Parking } from '../records/parking.ts'
import { prizes } from '../records/prizes.ts'
import type { Shop } from '../shop.ts'
import { Done, needUser, Refusal, type Call, type Theme } from '../theme.ts'
import {
  backOffice,
  merchantOf,
  needPost,
  needRedeemer,
  postsOf,
  storesInSight,
  worksAt,
} from './backOffice.ts'

/** What is typed on a buyer's phone where no clerk works. */
export const CLERK_PASSWORD = '1234'

const UNKNOWN = '没有找到这个核销码'

const listOf = (text = '') => text.split(',').filter(Boolean)

/** Codes of an order; none when its buyer fetches it as a whole. */
interface Picked {
  order: Order
  codes: Code[]
}

/** Why it can't be handed out now: nothing is used twice, or while its money is asked back. */
const faultOf = (shop: Shop, { order, codes }: Picked) => {
  const has = (state: Code['check_status']) => codes.some(({ check_status }) => check_status === state)
  const [name, isAsked, isUsed, isBack] = codes.length
    ? ['核销码', has(0), has(1), has(2)]
    : ['自提码', isHeld(order), order.received, order.closed]
  const state = isAsked ? '售后中' : isUsed ? '已使用' : isBack ? '已退款' : ''
  if (state && !codes.some(isUsable)) return `该${name}${state}`
  if (!isUnderWay(shop, order)) return '拼团成功后才能使用'
  if (codes.length && now() < beginOf(order))
    return order.booked ? `该核销码 ${order.booked.from} 起才能使用` : '请先预约入住日期'
  return codes.length && now() > endOf(order) ? '该核销码已过期' : ''
}

const needOpen = (shop: Shop, picked: Picked) => {
  const fault = faultOf(shop, picked)
  if (fault) throw new Refusal(fault)
}

const findOrder = ({ shop, params: { order_id: id, code: typed } }: Call): Picked => {
  const code = typed?.trim().toUpperCase()
  for (const order of shop.orders.filter(({ paid }) => paid)) {
    const codes = order.codes.filter((one) => one.code === code)
    if (codes.length) return { order, codes }
    const isFetched = order.express_type === 2
    const isMeant = code ? isFetched && code === `T${order.order_id}` : String(order.order_id) === id
    if (isMeant && (isFetched || order.codes.length)) return { order, codes: order.codes }
  }
  throw new Refusal(UNKNOWN)
}

const codeOfParking = (call: Call, parking: Parking) => {
  if (!worksAt(call, parking.store_id)) return 1
  const driver = call.shop.users.find((one) => one.user_id === parking.user_id)
  const record = parkingRecord(call, parking)
  const code = deskCode(parking)
  return {
    vercode: [{ vercode_id: code, code }],
    express_type: 3,
    storeList: [],
    goods: [],
    bus_name: record.store.name,
    order_id: 0,
    order: {
      ...record,
      // Its payment counts at the desk.
      order_type: 10,
      goods: [{ name: driver?.nickName, mobile: driver?.mobile, total_num: 1 }],
    },
  }
}

/** What a code stands for, and who can write it off where; 1 if the person works in none of the stores that take it. */
const codeDetail = (call: Call) => {
  const { shop, params } = call
  const { user_id } = needUser(call)
  const posts = postsOf(shop, user_id)
  const parking = findParking(call, params.code)
  if (parking && posts.length) return codeOfParking(call, parking)
  const picked = findOrder(call)
  const { order } = picked
  const isOwn = order.user_id === user_id
  if (!isOwn && !posts.length) throw new Refusal(UNKNOWN)
  needOpen(shop, picked)

  // The buyer looks at his own code: by its button, or because he works nowhere.
  const isBuyer = isOwn && (params.flag || !posts.length)
  const here = (codes: Code[]) =>
    countersOf(shop, order, codes)
      .filter(({ bus_id }) => !params.bus_id || String(bus_id) === params.bus_id)
      .filter(({ id }) => isBuyer || worksAt(call, id))
  const [shown] = params.code ? picked.codes : []
  const codes = order.codes.filter(
    (code) => isUsable(code) && (!shown || (code.line ?? 0) === (shown.line ?? 0)) && here([code]).length,
  )
  const stores = order.codes.length ? [...new Set(codes.flatMap((code) => here([code])))] : here([])
  if (!stores.length || (shown && !codes.includes(shown))) return 1

  const left = merchantsPart(order)
  const kept = rowsOf(left).filter(({ line }) =>
    codes.length ? codes.some((code) => left.lines[code.line ?? 0] === line) : keptPart(left, line) > 0,
  )
  const keptCodes = order.codes.filter(
    ({ check_status: state, line = 0 }) => state !== 2 && kept.some((row) => row.line === left.lines[line]),
  )
  const goods = kept.map(({ line, count, is_give }) => ({
    goods_name: line.goods_name,
    goods_attr: line.goods_attr,
    total_num: count,
    is_give,
    image: line.image[0],
    name: order.buyer.name,
    mobile: order.buyer.phone,
  }))
  return {
    vercode: order.codes.length
      ? codes.map(({ vercode_id, code, gift_title, is_give }) => ({ vercode_id, code, gift_title, is_give }))
      : [{ vercode_id: order.order_id, code: `T${order.order_id}` }],
    express_type: order.express_type,
    order_id: order.order_id,
    goods,
    storeList: stores.map(({ id, name }) => ({ id, name })),
    bus_name: merchantOf(shop, stores[0].bus_id).name,
    order: {
      order_no: order.order_no,
      create_time: timeText(order.created),
      pay_status: 20,
      order_type: 1,
      goods,
      total_price: money(totalOf(kept)),
      pay_price: money(codes.length ? paidFor(order, keptCodes) : keptOf(order)),
    },
  }
}

/** What was ticked; refused as a whole when a part of it can't be used. */
const pickedIn = ({ shop, params }: Call): Picked[] => {
  const [ids, orderIds] = [listOf(params.vercode_id), listOf(params.selfcode_id)]
  const picked = shop.orders.flatMap((order) => {
    const codes = order.codes.filter(({ vercode_id: id }) => ids.includes(String(id)))
    const isFetched = order.express_type === 2 && orderIds.includes(String(order.order_id))
    return codes.length || isFetched ? { order, codes } : []
  })
  const found = picked.reduce((sum, { codes }) => sum + (codes.length || 1), 0)
  if (!found || found < ids.length + orderIds.length) throw new Refusal(UNKNOWN)
  for (const { order, codes } of picked) {
    const each = codes.length ? codes.map((code) => [code]) : [[]]
    for (const one of each) needOpen(shop, { order, codes: one })
  }
  return picked
}

/** The store that was chosen, or the first. */
const counterAmong = (stores: Store[], wanted = '') => {
  const store = wanted ? stores.find(({ id }) => String(id) === wanted) : stores[0]
  if (!store) throw new Refusal('这家门店不能核销')
  return store
}

const redeem = (call: Call, handoverOf: (picked: Picked) => Handover | undefined) => {
  const handed = pickedIn(call).map((picked) => ({ ...picked, by: handoverOf(picked) }))
  for (const { order, codes, by } of handed) handOver(call.shop, order, { codes, by })
  return null
}

/** For a clerk: in one of his stores, if he has the right to do so. */
const asClerk =
  (call: Call) =>
  ({ order, codes }: Picked): Handover => {
    needPost(call)
    const stores = countersOf(call.shop, order, codes).filter(({ id }) => worksAt(call, id))
    const { id: store_id, bus_id } = counterAmong(stores, call.params.store_id)
    return { user_id: needRedeemer(call, String(bus_id)).user_id, store_id }
  }

/** Whose password was typed on the buyer's phone: of those who work in a store that takes the codes. */
const clerkBy = (shop: Shop, stores: Store[], password = '') => {
  if (!stores.length) throw new Refusal('这些核销码要在不同的门店使用，请分开核销')
  const clerks = backOffice(shop).posts.flatMap((post) => {
    const store = storesInSight({ shop }, post).find((one) => stores.includes(one))
    return !post.type && post.status && post.power.includes('hxorder') && store ? [{ post, store }] : []
  })
  if (!clerks.length && password === CLERK_PASSWORD) return undefined
  const clerk = clerks.find(({ post }) => password && post.password === password)
  if (!clerk) throw new Refusal('店员密码错误')
  return { user_id: clerk.post.user_id, store_id: clerk.store.id }
}

/** On his own phone: what he fetches, codes in a store whose picture he has scanned, or with a clerk beside him. */
const asBuyer =
  (call: Call) =>
  ({ order, codes }: Picked) => {
    const { check_from: from, store_id, password } = call.params
    if (order.user_id !== needUser(call).user_id) throw new Refusal(UNKNOWN)
    if (!codes.length) return undefined
    const stores = countersOf(call.shop, order, codes)
    if (from !== 'qr_self') return clerkBy(call.shop, stores, password)
    return { user_id: 0, store_id: counterAmong(stores, store_id).id }
  }

/** Only people of the merchant that hands the prize out can do it. */
const givePrize = (call: Call, id: string) => {
  const { shop, params } = call
  needPost(call)
  const prize = prizes(shop).find((one) => one.id === id)
  if (!prize) throw new Refusal('没有找到这个奖品')
  const { name, bus_id } = prize
  const post = postsOf(shop, needUser(call).user_id).find((one) => one.bus_id === bus_id)
  if (!post || (params.bus_id && params.bus_id !== String(bus_id)))
    throw new Refusal(`${name}由${merchantOf(shop, bus_id).name}发放，请到领取门店核销`)
  if (!post.power.includes('hxorder')) throw new Refusal('您没有核销权限')
  if (prize.isUsed) throw new Refusal(`${name}已经领取过了`)
  if (prize.end_time && prize.end_time < now()) throw new Refusal(`${name}已过领取期限`)
  prize.isUsed = true
  return new Done(`核销成功：${name}`)
}

const givePrizeOf = (call: Call) => {
  const { praise_id, blessing_id, prize_index, user_id } = call.params
  return givePrize(call, [praise_id ?? blessing_id, prize_index, user_id].join('-'))
}

/** What the code of a purchase, a car or a prize stands for, and writing it off: a clerk does, or the buyer himself. */
export default {
  routes: {
    'merchant.index/codeDetail': codeDetail,
    'merchant.index/checkCode': (call) => {
      const { vercode_id: code = '' } = call.params
      const parking = findParking(call, code)
      if (!parking) return redeem(call, asClerk(call))
      if (!worksAt(call, parking.store_id)) throw new Refusal('这家门店不能核销')
      needRedeemer(call, String(parkingRecord(call, parking).store.bus_id))
      moveCar(call.shop, parking, code)
      return null
    },
    'user.order/checkBySelf': (call) => redeem(call, asBuyer(call)),
    'user.order/getCheckBySelfAll': (call) => {
      const { user_id } = needUser(call)
      const { bus_id = '', store_id = '' } = call.params
      const stores = call.shop.businesses.flatMap((business) => business.store)
      const store = stores.find((one) =>
        store_id ? String(one.id) === store_id : String(one.bus_id) === bus_id,
      )
      if (!store) throw new Refusal('没有找到这家门店')
      const order = call.shop.orders
        .filter((one) => one.user_id === user_id && one.paid && one.express_type === 3)
        .flatMap((one) => {
          const isKept = ({ check_status: state }: Code) => state !== 2
          const isHere = (code: Code) => countersOf(call.shop, one, [code]).includes(store)
          /** What is used, or asked back, stands below as such. */
          const isOffered = (code: Code) =>
            isKept(code) && (!isUsable(code) || !faultOf(call.shop, { order: one, codes: [code] }))
          return one.lines.map((line) => ({
            order_no: one.order_no,
            goods_id: line.goods_id,
            goods_name: line.goods_name,
            sku: line.goods_attr,
            goods_image: line.image[0]?.file_path,
            total_num: Math.round(piecesIn(line) * keptPart(one, line)),
            total_pay_price: money(paidFor(one, codesOfLine(one, line).filter(isKept))),
            code: sortedCodes(codesOfLine(one, line).filter(isHere))
              .filter(isOffered)
              .map((code) => ({ ...code, check_time: code.check_time ? timeText(code.check_time) : '' })),
          }))
        })
        .filter(({ code }) => code.length)
      return { store, order }
    },
    'luck.luck/checkLuckCode': (call) => givePrize(call, call.params.luck_code),
    'praise.Praise/prizeWriteOff': givePrizeOf,
    'blessing.blessing/prizeWriteOff': givePrizeOf,
    'assist.Assist/prizeWriteOff': (call) => givePrize(call, call.params.assist_help_id),
  },
} satisfies Theme
