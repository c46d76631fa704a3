import type { CityOrder } from '../../src/pages/subPages/business/cityOrder/api.ts'
import { MINUTE, now, timeText } from '../clock.ts'
import type { Business, Store } from '../records/businesses.ts'
import { createCustomerOrders } from '../records/customerOrders.ts'
import { giveBack, handOver, isUnderWay, sendOff } from '../records/deals.ts'
import { countersOf } from '../records/giftCodes.ts'
import {
  courierStep,
  courierText,
  isHeld,
  isUsable,
  merchantsPart,
  rowsOf,
  type Order,
} from '../records/orders.ts'
import { sellForMonths } from '../records/pastSales.ts'
import type { User } from '../records/user.ts'
import type { Shop } from '../shop.ts'
import { Done, pageOf, Refusal, type Call, type Theme } from '../theme.ts'
import { backOffice, needPost, storesInSight } from './backOffice.ts'
import { recordOf, stageOf } from './orders.ts'

/** The stores that have handed something of it out, or still can. What no store is known for stands with the first one. */
const storesOf = (shop: Shop, order: Order, first: Store) => {
  const { store, codes, by } = order
  const givers = [by, ...codes.map((code) => code.by)].flatMap((one) => one?.store_id || [])
  const open = store ? [store] : codes.filter(isUsable).flatMap((code) => countersOf(shop, order, [code]))
  const ids = [...givers, ...open.map(({ id }) => id)]
  return ids.length ? ids : [first.id]
}

/** Orders of the stores that somebody may see. */
const ordersInSight = (call: Call, expressType = '') => {
  const post = needPost(call)
  const [first] = storesInSight(call, { ...post, store_id: 0 })
  const seen = storesInSight(call, post, call.params.store_id)
  const orders = call.shop.orders.filter(
    (order) =>
      order.lines[0]?.bus_id === post.bus_id &&
      (!expressType || String(order.express_type) === expressType) &&
      storesOf(call.shop, order, first).some((wanted) => seen.some(({ id }) => id === wanted)),
  )
  return orders.sort((one, other) => other.created - one.created)
}

/** Whether an order was paid for with the activity card that is asked about. */
const hasCard = ({ params: { user_card_id: wanted } }: Call, { cards = [] }: Order) =>
  !wanted || cards.some((id) => String(id) === wanted)

const find = (call: Call) => {
  const order = call.shop.orders.find(({ order_id: id }) => String(id) === call.params.order_id)
  if (!order) throw new Refusal('订单不存在')
  const params = { bus_id: String(order.lines[0].bus_id) }
  if (!ordersInSight({ ...call, params }).includes(order)) throw new Refusal('该订单由其他门店处理')
  return order
}

const SENT = ['', 'payment', 'delivery', 'received', 'done', 'closed']
const FETCHED = ['', 'payment', 'delivery', 'done', 'closed']
const WRITTEN_OFF = ['', 'payment', 'delivery', 'done', 'expired', 'closed']
const STATUSES: Record<string, string[]> = { 1: SENT, 2: FETCHED, 3: WRITTEN_OFF }

const isIn = (order: Order, { express_type = '', order_status = '' }: Record<string, string>) => {
  const wanted = STATUSES[express_type]?.[Number(order_status)]
  const stage = stageOf(order)
  return !wanted || wanted === (['comment', 'reviewed'].includes(stage) ? 'done' : stage)
}

// --- Deliveries within the city --------------------------------------------------------------------------

/** What a merchant can do next. */
const NEXT: Record<string, CityOrder['cdo_button']> = {
  payed: [
    { type: 'refuse', text: '拒单' },
    { type: 'accepted', text: '接单' },
  ],
  accepted: [{ type: 'geted', text: '开始配送' }],
  geted: [{ type: 'gotoed', text: '确认送达' }],
  gotoed: [{ type: 'completed', text: '完成订单' }],
}

/** Nobody cooks or takes along what its buyer wants his money back for. */
const nextOf = (order: Order) => {
  const steps = NEXT[courierStep(order)] ?? []
  return isHeld(order) && !order.shipped ? steps.filter(({ type }) => type === 'refuse') : steps
}

/** Another sentence at each reading. */
const waiting = ({ paid }: Order) => {
  const seconds = now() - paid
  const time = seconds < MINUTE ? `${seconds} 秒` : `${Math.floor(seconds / MINUTE)} 分钟`
  return `待接单，已等 ${time}`
}

const cityRow = (sold: Order): CityOrder => {
  const order = merchantsPart(sold)
  const { region, detail = '' } = order.address ?? {}
  const isNew = courierStep(order) === 'payed'
  return {
    order_id: order.order_id,
    create_time: timeText(order.created),
    app_state_text: isHeld(order) ? '售后中' : isNew ? waiting(order) : courierText(order),
    goods: rowsOf(order).map(
      ({ line: { goods_id, goods_name, goods_attr, image, refund }, count, is_give }) => ({
        goods_id,
        goods_name,
        goods_attr,
        refund,
        is_give,
        image: image[0],
        total_num: count,
      }),
    ),
    goods_attr: order.lines[0].goods_attr,
    express_price: order.express_price,
    pay_price: order.pay_price,
    end_address: [region?.province, region?.city, region?.region, detail].filter(Boolean).join(' '),
    end_username: order.buyer.name,
    end_phone: order.buyer.phone,
    buyer_remark: order.remark,
    refuse_reason: order.refusal ?? '',
    cdo_button: nextOf(order),
  }
}

const moveOn = (call: Call, order: Order) => {
  const { status, refuse_reason } = call.params
  const isDelivered = order.paid > 0 && order.express_type === 6
  if (!isDelivered || !nextOf(order).some(({ type }) => type === status))
    throw new Refusal(isHeld(order) ? '该订单正在售后，请先处理' : '订单状态已变化，请刷新后再试')
  if (status === 'refuse') {
    if (!refuse_reason) throw new Refusal('请填写拒绝原因')
    giveBack(call.shop, order, `商家拒单，退款：${order.lines[0].goods_name}`)
    order.refusal = refuse_reason
  }
  if (status === 'accepted') order.accepted = now()
  if (status === 'geted' && !sendOff(call.shop, order)) throw new Refusal('拼团成功后才能配送')
  if (status === 'gotoed') order.arrived = now()
  if (status === 'completed') handOver(call.shop, order)
}

/** What merchants sell, and how it leaves the house. */
export default {
  routes: {
    'merchant.order/index': (call) => {
      if (!needPost(call).power.includes('seedata')) throw new Refusal('您没有查看交易数据的权限')
      const rows = ordersInSight(call, call.params.express_type).filter(
        (order) => isIn(order, call.params) && hasCard(call, order),
      )
      const sheet = pageOf(rows, { ...call.params, listRow: '10' })
      return { ...sheet, data: sheet.data.map((order) => recordOf(call, merchantsPart(order))) }
    },
    'Order/orderSend': (call) => {
      const order = find(call)
      const { express_company, express_no } = call.params
      if (!express_company || !express_no) throw new Refusal('请填写物流公司和单号')
      const isOnItsWay = order.shipped > 0 && isUnderWay(call.shop, order)
      if (order.express_type !== 1 || !(isOnItsWay || sendOff(call.shop, order)))
        throw new Refusal(isHeld(order) ? '该订单正在售后，请先处理' : '该订单不能发货')
      order.parcel = { company: express_company, number: express_no }
      return new Done(isOnItsWay ? '物流信息已更新' : '发货成功')
    },
    'citydelivery.Index/businessOrderList': (call) => {
      const { status, list_rows: listRow = '20' } = call.params
      const rows = ordersInSight(call, '6').filter(
        (order) => order.paid && (!status || status === courierStep(order)),
      )
      const sheet = pageOf(rows, { ...call.params, listRow })
      return { ...sheet, data: sheet.data.map(cityRow) }
    },
    'citydelivery.Index/businessStatus': (call) => {
      const order = find(call)
      moveOn(call, order)
      return cityRow(order)
    },
  },
  compose(shop) {
    const ORDERS = 'pages/subPages/business/order?bus_id=BUS_ID&store_id=STORE_ID&delivergoods=1'
    backOffice(shop).menu.push(
      { sort: 10, id: 'order', right: 'seedata', title: '订单管理', motif: '📋', link: ORDERS },
      {
        sort: 11,
        id: 'send',
        right: 'seedata',
        title: '待发货',
        motif: '📦',
        link: `${ORDERS}&express_type=1&order_status=2`,
      },
      {
        sort: 12,
        id: 'cityDelivery',
        title: '同城配送',
        motif: '🛵',
        link: 'pages/subPages/business/cityOrder?bus_id=BUS_ID&store_id=STORE_ID',
      },
    )
  },
  /** The shopper's two houses have sold for months, and so have the merchants whom he has brought in. */
  history(shop) {
    shop.orders.push(...createCustomerOrders(shop))
    const [boss, clerk] = shop.users
    const [restaurant, cafe, hotel, , hairdresser] = shop.businesses
    const by = ({ user_id }: Pick<User, 'user_id'>, { id: store_id }: Store) => ({ user_id, store_id })
    const ofHouse = ({ store }: Business) => store.map((one) => by({ user_id: 0 }, one))
    sellForMonths(shop, cafe, [by(clerk, cafe.store[0]), by(boss, cafe.store[1])])
    sellForMonths(
      shop,
      restaurant,
      restaurant.store.map((store) => by(boss, store)),
    )
    sellForMonths(shop, hotel, ofHouse(hotel))
    sellForMonths(shop, hairdresser, ofHouse(hairdresser))
  },
} satisfies Theme
