import { timeText } from '../clock.ts'
import { money } from '../prices.ts'
import { handOver, isUnderWay } from '../records/deals.ts'
import { codesAt } from '../records/giftCodes.ts'
import {
  codesOfLine,
  isHeld,
  isUsable,
  keptPart,
  lineShares,
  sortedCodes,
  totalOf,
  type Code,
  type Handover,
  type Order,
} from '../records/orders.ts'
import { findParking, moveCar, parkingRecord, type Parking } from '../records/parking.ts'
import { prizes } from '../records/prizes.ts'
import type { Shop } from '../shop.ts'
import { Done, needUser, Refusal, type Call, type Theme } from '../theme.ts'
import { needPost, postsOf, storesInSight } from './backOffice.ts'

/** What every clerk of the sample types on a buyer's phone. */
export const CLERK_PASSWORD = '1234'

const businessOf = ({ shop }: Pick<Call, 'shop'>, id: number) => shop.businesses.find((one) => one.id === id)

/** Who takes a code: whoever has sold it, or gives this part of a package. */
const merchantOf = ({ codes, lines }: Order, text?: string) =>
  codes.find(({ code }) => code === text)?.bus_ids?.[0] ?? lines[0].bus_id

/** Codes to collect goods belong to the whole order; the others stand for the goods of one row. */
const codesOf = (order: Order, busId: number, shown?: Code) =>
  order.express_type === 3
    ? codesAt(order, busId)
        .filter((code) => isUsable(code) && (!shown || (code.line ?? 0) === (shown.line ?? 0)))
        .map(({ vercode_id, code }) => ({ vercode_id, code }))
    : [{ vercode_id: order.order_id, code: `T${order.order_id}` }]

/** People see their own orders; who works for a merchant sees those of his house, and what stands behind any code. */
const findOrder = ({ shop, params, user }: Call) => {
  const { order_id: id, code } = params
  const holds = (order: Order) =>
    code === `T${order.order_id}` || order.codes.some((one) => one.code === code)
  const order = shop.orders.find((one) => (code ? holds(one) : String(one.order_id) === id))
  const posts = postsOf(shop, user?.user_id ?? 0)
  const isKnown =
    order?.user_id === user?.user_id || posts.some(({ bus_id }) => code || bus_id === order?.lines[0].bus_id)
  if (!order?.paid || order.closed || !isKnown) throw new Refusal('没有找到这个核销码')
  const isUsedUp = order.received || (code && order.codes.some((one) => one.code === code && !isUsable(one)))
  if (isUsedUp) throw new Refusal('该核销码已使用')
  if (!isUnderWay(shop, order)) throw new Refusal('拼团成功后才能使用')
  if (!order.codes.length && isHeld(order)) throw new Refusal('该订单正在售后，暂时不能自提')
  return order
}

const codeOfParking = (call: Call, parking: Parking) => {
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
      // Its payment counts at the desk.
      order_type: 10,
      goods: [{ name: driver?.nickName, mobile: driver?.mobile, total_num: 1 }],
    },
  }
}

const useCodes = (shop: Shop, orders: Order[], ids: string[], by?: Handover) => {
  const picked = new Map<Order, Code[]>()
  for (const id of ids) {
    const order = orders.find(({ codes }) => codes.some((code) => String(code.vercode_id) === id))
    const code = order?.codes.find((one) => String(one.vercode_id) === id)
    if (!order || !code || !isUsable(code) || !isUnderWay(shop, order)) throw new Refusal('该核销码已使用')
    picked.set(order, [...(picked.get(order) ?? []), code])
  }
  for (const [order, codes] of picked) handOver(shop, order, { codes, by })
}

const listOf = (text = '') => text.split(',').filter(Boolean)

/** `by` is missing when the buyer does it on his own phone, with what is his. */
const redeem = (call: Call, by?: Handover) => {
  const { vercode_id: codes, selfcode_id: pickUps } = call.params
  const parking = findParking(call, codes)
  if (parking) {
    if (![1, 2].includes(parking.status)) throw new Refusal('该核销码已使用')
    moveCar(call.shop, parking)
    return null
  }
  const { user_id } = needUser(call)
  const orders = call.shop.orders.filter((order) => by || order.user_id === user_id)
  for (const id of listOf(pickUps)) {
    const order = orders.find(({ order_id }) => String(order_id) === id)
    if (order?.express_type !== 2 || !handOver(call.shop, order, { by })) throw new Refusal('该自提码已使用')
  }
  useCodes(call.shop, orders, listOf(codes), by)
  return null
}

/** Only whoever may do so at the merchant of the order. */
const needClerk = (call: Call) => {
  const { vercode_id: codes = '', selfcode_id: pickUps = '' } = call.params
  const order = call.shop.orders.find(
    (one) =>
      listOf(pickUps).includes(String(one.order_id)) ||
      one.codes.some(({ vercode_id: id }) => listOf(codes).includes(String(id))),
  )
  const code = order?.codes.find(({ vercode_id: id }) => listOf(codes).includes(String(id)))?.code
  const post = needPost(call, String((order && merchantOf(order, code)) ?? ''))
  if (!post.power.includes('hxorder')) throw new Refusal('您没有核销权限')
  return post
}

const givePrize = (call: Call, id: string) => {
  needPost(call)
  const prize = prizes(call.shop).find((one) => one.id === id)
  if (!prize) throw new Refusal('没有找到这个奖品')
  if (prize.isUsed) throw new Refusal(`${prize.name}已经领取过了`)
  prize.isUsed = true
  return new Done(`核销成功：${prize.name}`)
}

const givePrizeOf = (call: Call) => {
  const { praise_id, blessing_id, prize_index, user_id } = call.params
  return givePrize(call, [praise_id ?? blessing_id, prize_index, user_id].join('-'))
}

/** What the code of a purchase, a car or a prize stands for, and writing it off: a clerk does, or the buyer himself. */
export default {
  routes: {
    'merchant.index/codeDetail': (call) => {
      needUser(call)
      const parking = findParking(call, call.params.code)
      if (parking) return codeOfParking(call, parking)
      const order = findOrder(call)
      const business = businessOf(call, merchantOf(order, call.params.code))
      if (call.params.bus_id && String(business?.id) !== call.params.bus_id) return 1
      const shown = order.codes.find((one) => one.code === call.params.code)
      const kept = order.lines.filter((line, place) =>
        shown ? place === (shown.line ?? 0) : keptPart(order, line) > 0,
      )
      const shares = lineShares(order)
      const paid = kept.reduce((sum, line) => sum + shares[order.lines.indexOf(line)], 0)
      const goods = kept.map((line) => ({
        goods_name: line.goods_name,
        goods_attr: line.goods_attr,
        total_num: line.count,
        image: line.image[0],
        name: order.buyer.name,
        mobile: order.buyer.phone,
      }))
      return {
        vercode: codesOf(order, Number(business?.id), shown),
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
          total_price: money(totalOf(kept)),
          pay_price: money(paid),
        },
      }
    },
    'merchant.index/checkCode': (call) => {
      const post = needClerk(call)
      const store_id = Number(call.params.store_id) || post.store_id
      const isOwn = storesInSight(call, post).some(({ id }) => id === store_id)
      if (store_id && !isOwn) throw new Refusal('请选择核销门店')
      return redeem(call, { user_id: post.user_id, store_id })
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
      const order = call.shop.orders
        .filter((one) => one.user_id === user_id && one.paid && one.express_type === 3)
        .flatMap((one) => {
          const own = codesAt(one, Number(call.params.bus_id))
          const prices = lineShares(one)
          return one.lines.map((line, place) => ({
            order_no: one.order_no,
            goods_id: line.goods_id,
            goods_name: line.goods_name,
            sku: line.goods_attr,
            goods_image: line.image[0]?.file_path,
            total_num: line.count,
            total_pay_price: money(prices[place]),
            code: sortedCodes(codesOfLine(one, line).filter((code) => own.includes(code)))
              .filter(({ check_status: state }) => state !== 2)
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
