/*
 * Looks up and redeems codes for clerks, lets buyers redeem on their own phone, and follows orders
 * on their way. A code may stand for a parking record, for one voucher of an order or, as T with
 * the order id, for a whole order; `codeDetail` and `redeem` both try parking first. Clerks and
 * buyers share `redeem` and differ in the `by` it stores. Redeeming writes into the shop's orders,
 * where `received` marks an order as finished for later lookups.
 */
import { MINUTE, now, timeText } from '../clock.ts'
import { sortedCodes, type Code, type Handover, type Order } from '../records/orders.ts'
import { findParking, moveCar, parkingRecord, type Parking } from '../records/parking.ts'
import { inTown, kilometresBetween, type Point } from '../records/places.ts'
import { needPost } from './backOffice.ts'
import { needUser, Refusal, themeMemory, type Call, type Theme } from '../theme.ts'

/** What every clerk of the sample types on a buyer's phone. */
export const CLERK_PASSWORD = '1234'

const businessOf = ({ shop }: Pick<Call, 'shop'>, id: number) => shop.businesses.find((one) => one.id === id)

/** Not while its buyer asks for his money back. */
const isUsable = ({ check_status: state, is_refund: asked }: Code) => state === 0 && !asked

/** Codes to collect goods belong to the whole order. */
const codesOf = (order: Order) =>
  order.express_type === 3
    ? order.codes.filter(isUsable).map(({ vercode_id, code }) => ({ vercode_id, code }))
    : [{ vercode_id: order.order_id, code: `T${order.order_id}` }]

/**
 * A `code` wins over an `order_id`. An unpaid order gets the same refusal as one that doesn't
 * exist.
 */
const findOrder = ({ shop, params }: Call) => {
  const { order_id: id, code } = params
  const holds = (order: Order) =>
    code === `T${order.order_id}` || order.codes.some((one) => one.code === code)
  const order = shop.orders.find((one) => (code ? holds(one) : String(one.order_id) === id))
  if (!order?.paid) throw new Refusal('没有找到这个核销码')
  // A voucher is refused once it is used or under a refund request, even if others of its order
  // are still good. A code such as T57 is made from the order id and isn't looked for among the
  // vouchers' states, so `received` decides for it.
  const isUsedUp = order.received || (code && order.codes.some((one) => one.code === code && !isUsable(one)))
  if (isUsedUp) throw new Refusal('该核销码已使用')
  return order
}

/**
 * Dresses a parking record up as an order, so that `codeDetail` answers in one shape. The parking
 * code serves as its own `vercode_id`, which is the value `redeem` later hands to `findParking`.
 */
const deskOfParking = (call: Call, parking: Parking) => {
  const driver = call.shop.users.find((one) => one.user_id === parking.user_id)
  const record = parkingRecord(call, parking)
  return {
    vercode: [{ vercode_id: parking.code, code: parking.code }],
    express_type: 3,
    storeList: [],
    goods: [],
    bus_name: record.store.name,
    order_id: 0,
    order: {
      ...record,
      order_type: 1,
      goods: [{ name: driver?.nickName, mobile: driver?.mobile, total_num: 1 }],
    },
  }
}

const useCodes = (orders: Order[], ids: string[], by?: Handover) => {
  // Every id is looked up before any voucher is marked, so one bad id in the list leaves all the
  // vouchers as they were.
  const picked = ids.map((id) => {
    const order = orders.find(({ codes }) => codes.some((code) => String(code.vercode_id) === id))
    const code = order?.codes.find((one) => String(one.vercode_id) === id)
    if (!order || !code || !isUsable(code)) throw new Refusal('该核销码已使用')
    return { order, code }
  })
  for (const { order, code } of picked) {
    Object.assign(code, { check_status: 1, check_time: now(), by })
    // The order is finished when no usable voucher is left. One under a refund request isn't
    // usable, so with three vouchers and one of them asked back, redeeming the other two finishes
    // the order.
    if (!order.codes.some(isUsable)) order.received = now()
  }
}

/**
 * Splitting an empty text gives one empty entry, which the filter removes, so a missing or empty
 * parameter becomes an empty list and the loops over it do nothing.
 */
const listOf = (text = '') => text.split(',').filter(Boolean)

/** `by` is missing when the buyer does it on his own phone. */
const redeem = (call: Call, by?: Handover) => {
  const { vercode_id: codes, selfcode_id: pickUps } = call.params
  // A parking code ends the call here, before any order is touched.
  const parking = findParking(call, codes)
  if (parking) {
    moveCar(parking)
    return null
  }
  // These ids name whole orders, so `received` itself records that the goods were collected, and a
  // second attempt is refused by it.
  for (const id of listOf(pickUps)) {
    const order = call.shop.orders.find(({ order_id }) => String(order_id) === id)
    if (!order || order.received) throw new Refusal('该自提码已使用')
    Object.assign(order, { received: now(), by })
  }
  useCodes(call.shop.orders, listOf(codes), by)
  return null
}

/** Only whoever may do so at the merchant of the order. */
const needClerk = (call: Call) => {
  const { vercode_id: codes = '', selfcode_id: pickUps = '' } = call.params
  // The ids lead to an order, and its first line names the merchant at whom the caller needs a
  // post. When no order matches, `needPost` gets an empty id.
  const order = call.shop.orders.find(
    (one) =>
      listOf(pickUps).includes(String(one.order_id)) ||
      one.codes.some(({ vercode_id: id }) => listOf(codes).includes(String(id))),
  )
  const post = needPost(call, String(order?.lines[0].bus_id ?? ''))
  if (!post.power.includes('hxorder')) throw new Refusal('您没有核销权限')
  return post
}

/** Each question finds the courier a little nearer. */
const rides = themeMemory(() => new Map<string, number>())
const LAST_STEP = 12

/**
 * Somebody else's order gives the same refusal as an unknown id.
 */
const ownOrder = (call: Call) => {
  const { user_id } = needUser(call)
  const order = call.shop.orders.find(
    (one) => String(one.order_id) === call.params.order_id && one.user_id === user_id,
  )
  if (!order) throw new Refusal('订单不存在')
  return order
}

const rideOf = (call: Call) => {
  const order = ownOrder(call)
  // The count stops at 12. At step 3, 1 - 3/12 = 0.75 of the way is left; at step 12 nothing is,
  // and the rider stands at the address.
  const step = Math.min(LAST_STEP, (rides(call.shop).get(call.params.order_id) ?? 0) + 1)
  rides(call.shop).set(call.params.order_id, step)
  const rest = 1 - step / LAST_STEP
  const isThere = step === LAST_STEP || order.received > 0
  // `received` is tested first, so a finished order reads as completed whatever the step.
  const state = order.received
    ? ['completed', '已完成']
    : isThere
      ? ['gotoed', '已送达']
      : ['geted', '配送中']
  const home = inTown((order.address ?? {}) as Partial<Point>)
  const [lat, lng] = [Number(home.lat), Number(home.lng)]
  const rider = { lat: lat - rest * 0.018, lng: lng + rest * 0.022 }
  return {
    status: state[0],
    status_text: state[1],
    type: 1,
    real_name: '陈师傅',
    mobile: '13900000001',
    add_time: order.created,
    goto_time: order.received || now(),
    end_lat: lat,
    end_lng: lng,
    latitude: rider.lat,
    longitude: rider.lng,
    width: kilometresBetween(rider, home).toFixed(3),
  }
}

/** Redeeming codes at the counter, and following what is on its way. */
export default {
  routes: {
    'merchant.index/codeDetail': (call) => {
      const parking = findParking(call, call.params.code)
      if (parking) return deskOfParking(call, parking)
      const order = findOrder(call)
      const business = businessOf(call, order.lines[0].bus_id)
      // A code that belongs to another merchant than the one named in the call is answered with a
      // bare 1 in place of the details.
      if (call.params.bus_id && String(business?.id) !== call.params.bus_id) return 1
      const goods = order.lines.map((line) => ({
        goods_name: line.goods_name,
        goods_attr: line.goods_attr,
        total_num: line.count,
        image: line.image[0],
        name: order.buyer.name,
        mobile: order.buyer.phone,
      }))
      return {
        vercode: codesOf(order),
        express_type: order.express_type,
        order_id: order.order_id,
        goods,
        storeList: business?.store.map(({ id, name }) => ({ id, name })) ?? [],
        bus_name: business?.name,
        order: {
          order_no: order.order_no,
          create_time: timeText(order.created),
          pay_status: 20,
          order_type: 1,
          goods,
          total_price: order.total_price,
          pay_price: order.pay_price,
        },
      }
    },
    'merchant.index/checkCode': (call) => {
      const { user_id, store_id } = needClerk(call)
      // A missing or non-numeric `store_id` turns into NaN, which is falsy, so the store of the
      // clerk's post is recorded.
      return redeem(call, { user_id, store_id: Number(call.params.store_id) || store_id })
    },
    'user.order/checkBySelf': (call) => {
      const { check_from: from, check_type: type, password } = call.params
      needUser(call)
      if (from !== 'qr_self' && type !== '2' && password !== CLERK_PASSWORD) throw new Refusal('店员密码错误')
      return redeem(call)
    },
    'user.order/getCheckBySelfAll': (call) => {
      const { user_id } = needUser(call)
      const store = call.shop.businesses
        .flatMap((business) => business.store)
        .find(
          ({ id, bus_id }) => String(id) === call.params.store_id || String(bus_id) === call.params.bus_id,
        )
      // Lists the buyer's paid orders that are redeemed by voucher, under the merchant of their
      // first line. Vouchers in state 2 are left out, and an unused one gets an empty
      // `check_time`.
      const order = call.shop.orders
        .filter((one) => one.user_id === user_id && one.paid && one.express_type === 3 && one.codes.length)
        .filter(({ lines }) => String(lines[0].bus_id) === call.params.bus_id)
        .map((one) => {
          const { order_no, lines, pay_price } = one
          const [line] = lines
          return {
            order_no,
            goods_id: line.goods_id,
            goods_name: line.goods_name,
            sku: line.goods_attr,
            goods_image: line.image[0]?.file_path,
            total_num: line.count,
            total_pay_price: pay_price,
            code: sortedCodes(one)
              .filter(({ check_status: state }) => state !== 2)
              .map((code) => ({ ...code, check_time: code.check_time ? timeText(code.check_time) : '' })),
          }
        })
      return { store, order }
    },
    'user.order/express': (call) => {
      const order = ownOrder(call)
      const sent = order.shipped || order.created
      // Newest first, in minutes after sending. Times still ahead are cut to the present: 10
      // minutes after sending, the steps at 18 and 30 minutes both carry the current time.
      const events = [
        ['【杭州市】派送员 陈师傅（13900000001）正在为您派送，请保持电话畅通', 30],
        ['【杭州市】快件已到达 文三路营业点', 18],
        ['【嘉兴市】快件离开 嘉兴转运中心，已发往 杭州市', 9],
        ['【湖州市】商家已交件，快件由 城市快递 揽收', 1],
      ] as const
      return {
        express: {
          expressName: order.more?.express_company ?? '城市快递',
          LogisticCode: order.more?.express_no ?? `SG${order.order_no.slice(-10)}`,
          address: order.address,
          time: timeText(order.created),
          Traces: events.map(([AcceptStation, minutes]) => ({
            AcceptTime: timeText(Math.min(sent + minutes * MINUTE, now())),
            AcceptStation,
          })),
          goods: order.lines.map(({ goods_name, image }) => ({ goods_name, image: image[0] })),
        },
      }
    },
    'citydelivery.Index/getOrderDetailMap': rideOf,
  },
} satisfies Theme
