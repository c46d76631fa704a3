/*
 * Runs refunds and exchanges from the buyer's application to their end. Buyer routes price an
 * application, store it, cancel it, record the parcel sent back and confirm a replacement, while
 * the merchant's side has no route: it moves by the clock whenever pass runs. A refund record
 * holds the very line and codes of its order, so each step has to keep the refund, line.refund and
 * the codes' is_refund marks in agreement. Amounts are worked out in cents and fixed when the
 * application is stored; the later payment reads that stored amount.
 */
import { kindOf } from '../../src/components/goods/kinds.ts'
import type { Refund, RefundDetail } from '../../src/pages/subPages/order/refund/api.ts'
import { DAY, HOUR, MINUTE, minuteText, now } from '../clock.ts'
import { picture } from '../pictures.ts'
import { cents, money } from '../prices.ts'
import { giveBack } from '../records/deals.ts'
import { findListing } from '../records/goods.ts'
import { cardIn } from '../records/membership.ts'
import {
  codesOfLine,
  isSent,
  TIME_TO_RECEIVE,
  isUsable,
  keptOf,
  lineShares,
  ownOrder,
  paidFor,
  rowsOf,
  sortedCodes,
  type Order,
  type OrderLine,
} from '../records/orders.ts'
import { pastOrder } from '../records/pastOrder.ts'
import { endRefund, ONLY_MONEY, refundFault, refunds, wayBack, type KeptRefund } from '../records/refunds.ts'
import type { Shop } from '../shop.ts'
import { Done, needUser, once, pageOf, Refusal, themeMemory, type Call, type Theme } from '../theme.ts'
import { UPLOADS } from './uploads.ts'

/** The sample's merchants unpack what comes back at once. */
const TIME_TO_REPLACE = 15
const TIME_TO_PAY_BACK = MINUTE
/** For buyers. */
const TIME_TO_SEND_BACK = 7 * DAY

/**
 * Status 1 is an open refund. These three are the ends that release sets, all without money; a
 * payment ends through endRefund instead.
 */
const [DONE, CANCELLED, CLOSED] = [3, 4, 5] as const

const REASONS = [
  '不想要了',
  '拍错了 / 多拍了',
  '收到的商品有破损',
  '与页面描述不一致',
  '约不上合适的时间',
  '其他',
]
const COMPANIES = ['顺路快递', '城市快递', '小蜜蜂速运', '青鸟同城', '京东快递']

/**
 * A base to spread: whatever follows it in the object wins, as is_agree does in AGREED. There 0
 * means undecided, 10 agreed and 20 refused.
 */
const OPEN = { status: 1, is_agree: 0, is_user_send: 0, is_receipt: 0, is_bus_send: 0, store_send_time: 0 }
const AGREED = { ...OPEN, is_agree: 10 }
const ADDRESS = {
  receive_username: '售后周姐',
  receive_mobile: '13900000012',
  receive_address: '浙江省杭州市余杭区良睦路 1288 号 7 号仓 2 楼退货组',
}

/**
 * Passing undefined as count falls back to the whole line, which receiveApply uses when an order
 * has no codes.
 */
const goodsInfo = (line: OrderLine, paid: string, count = line.count) => ({
  image: line.image,
  goods_name: line.goods_name,
  goods_attr: line.goods_attr,
  goods_price: line.price,
  total_num: count,
  total_pay_price: paid,
})

/** One of each state, the newest first. */
const STATES: [goods: number, reason: number, given: Omit<Partial<RefundDetail>, 'order_refund_id'>][] = [
  [5, 2, { ...AGREED, type: 20 }],
  [14, 1, { ...OPEN, type: 30 }],
  [15, 3, { ...AGREED, type: 10 }],
  [4, 2, { ...AGREED, type: 20, is_user_send: 1, is_bus_send: 1, store_send_time: now() - DAY }],
  [6, 0, { ...AGREED, type: 30 }],
  [5, 3, { ...AGREED, type: 10, is_user_send: 1 }],
  [4, 5, { ...AGREED, type: 20, is_user_send: 1 }],
  [1, 4, { ...OPEN, type: 30, status: 2, is_agree: 20 }],
  [14, 2, { ...AGREED, type: 20, status: 3, is_user_send: 1, is_receipt: 1, is_bus_send: 1 }],
  [15, 1, { ...OPEN, type: 30, status: 4 }],
  [4, 0, { ...AGREED, type: 10, status: 5 }],
  [6, 5, { ...OPEN, type: 30, is_agree: 20 }],
]

/** What became of an order: 1 still open, 2 ended without money, 3 the money is back. */
const lineStateOf = ({ type, status, is_agree: decision }: Partial<RefundDetail>) => {
  // An agreed type 30 counts as paid whatever its status. An agreed type 10 with status 1 gives 1,
  // since the goods must come back first; a finished exchange, type 20 with status 3, gives 2.
  if (type === 30 && decision === 10) return 3
  return status === 1 && decision !== 20 ? 1 : 2
}

/** Orders of the past weeks, each with its application. */
const createHistory = (shop: Shop): KeptRefund[] =>
  STATES.map(([goodsId, reason, given], index) => {
    // Everything belongs to the first user, so shop.users must not be empty.
    const [{ user_id, nickName: name, mobile: phone }] = shop.users
    const isOnItsWay = Number(given.is_user_send) > 0
    // Applications lie two days apart: index 0 was made 1 day ago, index 11 was made 23 days ago.
    // The order itself is dated three days before its application.
    const asked = now() - (index * 2 + 1) * DAY
    const [created, received] = [asked - 3 * DAY, asked - DAY]
    const { goods } = findListing({ shop }, goodsId)
    const state = lineStateOf(given)
    const isParcel = kindOf(goods).sending === 'chosen'
    const order = pastOrder(shop, [[goodsId, 1 + (index % 2)]], {
      user_id,
      express_type: isParcel ? 1 : 3,
      created,
      paid: created + MINUTE,
      buyer: { name, phone },
      ...(isParcel && { shipped: created + 5 * HOUR, received, address: shop.addresses[0] }),
      closed: state === 3,
    })
    // pastOrder was given a single item, so the first line is the one the refund is about. The
    // refund keeps this same object, and a later change to line.refund shows in the order too.
    const [line] = order.lines
    line.refund = { status: state }
    const { pay_price, express_type } = order
    shop.orders.push(order)
    // Ids fall from 12 to 1 so that the newest has the highest, as with new applications. No asked
    // or sentBack is set, so most clocks in age never start for these samples and they keep their
    // state. The given fields come last to override the defaults.
    return {
      order_refund_id: STATES.length - index,
      user_id,
      order_id: order.order_id,
      line,
      create_time: minuteText(asked),
      order_goods_info: goodsInfo(line, pay_price),
      express_type,
      apply_desc: REASONS[reason],
      refund_image: reason === 2 ? [{ file: { file_path: picture('📦💥', { tone: 24 }) } }] : [],
      ...(isOnItsWay && { express_id: COMPANIES[1], express_no: `CS${7720118 + index}H` }),
      code: order.codes.map(({ code }) => ({ code })),
      ...ADDRESS,
      ...given,
    }
  })

/** The money goes back where it came from, and what was paid for with it is no longer valid. */
const payBack = (shop: Shop, refund: KeptRefund) => {
  // The refund is ended first, even if its order or line cannot be found; in that case nothing is
  // given back. The amount is the one stored with the application, after the merchant's charge,
  // and is not worked out again. Samples carry no codes and pass an empty list.
  const order = shop.orders.find(({ order_id: id }) => id === refund.order_id)
  const { line, codes = [], order_goods_info } = refund
  endRefund(refund)
  if (!order || !line) return
  const amount = cents(order_goods_info?.total_pay_price)
  const isBack = refund.type !== ONLY_MONEY
  giveBack(shop, order, `退款：${order_goods_info?.goods_name}`, { line, codes, amount, isBack })
}

/** It ends without money: the buyer keeps what he has, and may ask again. */
const release = (refund: KeptRefund, status: RefundDetail['status']) => {
  // Line status 2 lets receiveApply accept the line again, as only 1 blocks it for every order.
  // Clearing is_refund undoes the mark that the application put on its codes.
  refund.status = status
  if (refund.line) refund.line.refund = { status: 2 }
  for (const code of refund.codes ?? []) code.is_refund = 0
}

/**
 * Shared by the buyer's confirmation and by age when the buyer stays silent. An exchange ends
 * through release because no money moves.
 */
const takeReplacement = (refund: KeptRefund) => {
  refund.is_receipt = 1
  release(refund, DONE)
}

/** Merchants agree to everything. What has come back is replaced soon, or paid back; nobody waits for a buyer for ever. */
const age = (shop: Shop, refund: KeptRefund) => {
  // These are values from before this pass. A change made below is not seen through them, so a
  // replacement sent now cannot also count as received in the same pass.
  const { type, status, is_agree: decision, is_bus_send: isReplaced, store_send_time: replaced } = refund
  // A missing time becomes Infinity, and now() never exceeds that, so the step waiting for it does
  // not happen.
  const { asked = Infinity, sentBack = Infinity } = refund
  // Without goods to wait for, agreeing means paying at once. Other types only get is_agree 10,
  // which opens the way for userDeliverGoods.
  if (status === 1 && !decision && now() > asked + TIME_TO_PAY_BACK) {
    if (type === ONLY_MONEY) payBack(shop, refund)
    else refund.is_agree = 10
  }
  // For type 10 the money waits for the parcel: sentBack is set by userDeliverGoods, and the
  // payment follows one minute later.
  if (type === 10 && status === 1 && now() > sentBack + TIME_TO_PAY_BACK) {
    payBack(shop, refund)
  }
  if (type === 20 && !isReplaced && now() > sentBack + TIME_TO_REPLACE) {
    refund.is_bus_send = 1
    refund.store_send_time = now()
  }
  // Reads the status afresh, because payBack may have just ended the refund. Refunds of money only
  // have no parcel and so no further deadlines.
  if (refund.status !== 1 || type === ONLY_MONEY) return
  // The seven days run from the application, not from the merchant's consent, and stop mattering
  // once sentBack is set.
  if (!refund.sentBack && now() > asked + TIME_TO_SEND_BACK) release(refund, CLOSED)
  if (isReplaced && now() > Number(replaced) + TIME_TO_RECEIVE) takeReplacement(refund)
}

/**
 * A call without a user finds none of the records made here, as they carry a user_id. The list
 * route therefore answers with an empty page, while findOwn refuses.
 */
const own = ({ shop, user }: Call) => refunds(shop).filter(({ user_id: id }) => id === user?.user_id)

const findOwn = (call: Call) => {
  needUser(call)
  // Parameters arrive as text, hence String(id). Somebody else's refund gets the same answer as
  // one that does not exist.
  const refund = own(call).find(({ order_refund_id: id }) => String(id) === call.params.order_refund_id)
  if (!refund) throw new Refusal('售后申请不存在')
  return refund
}

/**
 * Fields are picked one by one so that the order line, the codes and the internal times stay out
 * of the list.
 */
const toRow = ({ order_refund_id, create_time, order_goods_info, ...refund }: KeptRefund): Refund => ({
  order_refund_id,
  create_time,
  order_goods_info,
  type: refund.type,
  status: refund.status,
  is_agree: refund.is_agree,
  is_user_send: refund.is_user_send,
  is_receipt: refund.is_receipt,
  is_bus_send: refund.is_bus_send,
  store_send_time: refund.store_send_time,
})

/** Tab: 0 all, 1 under way, 2 finished, 3 refused. */
const isIn = (tab: string, { status, type, is_agree: decision }: KeptRefund) => {
  // An agreed type 30 is finished even if its status is still 1, so it shows under tab 2 and not
  // under 1. Cancelled and closed refunds, 4 and 5, appear only under 0.
  const isDone = status === 3 || (type === 30 && decision === 10)
  if (tab === '1') return status === 1 && decision !== 20 && !isDone
  if (tab === '2') return isDone
  return tab !== '3' || status === 2 || decision === 20
}

const WITH_GIFTS = '赠品需要和商品一起退回'

const findGoods = (call: Call) => {
  const order = ownOrder(call)
  // An order_goods_id is ten times the order id plus the row's index: for order 57, 572 means
  // index 2. Text that is no number, or an index beyond the rows, finds no row and is refused.
  const row = rowsOf(order)[Number(call.params.order_goods_id) - order.order_id * 10]
  if (!row) throw new Refusal('订单商品不存在')
  if (row.is_give) throw new Refusal(WITH_GIFTS)
  return { order, line: row.line }
}

const chosenCodes = (order: Order, line: OrderLine, ids = '') => {
  // Ids of other lines and codes that are no longer usable drop out silently. The caller has to
  // decide what an empty result means.
  const chosen = ids.split(',')
  return codesOfLine(order, line).filter((code) => chosen.includes(String(code.vercode_id)) && isUsable(code))
}

/** Where an order has codes, it goes back with them. */
const returnedCodes = (order: Order, line: OrderLine, ids?: string) => {
  const codes = chosenCodes(order, line, ids)
  // Refuses only if no code is left. With one usable code out of two chosen, the refund goes on
  // for that one; orders without codes pass with an empty list.
  if (order.codes.length && !codes.length) throw new Refusal('核销码已使用或已退款')
  return codes
}

/** In cents. */
const amountOf = (order: Order, line: OrderLine, codeIds?: string) => {
  // Orders with codes are priced by the chosen codes, others by the line's share. indexOf compares
  // by identity, so line must be the order's own object and not a copy.
  const price = order.codes.length
    ? paidFor(order, chosenCodes(order, line, codeIds))
    : lineShares(order)[order.lines.indexOf(line)]
  // Never more than is still kept of the order: a share of 3000 cents with 2500 kept gives 2500.
  return Math.min(price, keptOf(order))
}

/** What merchants keep of each refund, in percent. */
export const refundTerms = themeMemory(() => ({ charge: 0 }))

const quoteOf = ({ shop }: Call, order: Order, line: OrderLine, codeIds?: string) => {
  // With 9990 cents and a charge of 5 percent, 499.5 rounds to 500 and the buyer gets 9490. A
  // charge of 0 spreads to nothing, so service_charge is then absent.
  const amount = amountOf(order, line, codeIds)
  const charge = Math.round((amount * refundTerms(shop).charge) / 100)
  return { money: money(amount - charge), ...(charge && { service_charge: money(charge) }) }
}

/** After the purchase: what buyers give back, and what merchants say to it. */
export default {
  routes: {
    'User.Refund/getOrderDetail': (call) => {
      // No codes are chosen yet, so each usable one is offered with its own price. Lines with free
      // goods are marked as not refundable singly, a rule that receiveApply enforces.
      const { order, line } = findGoods(call)
      return {
        goods_id: line.goods_id,
        goods_name: line.goods_name,
        goods_attr: line.goods_attr,
        image: line.image,
        total_num: line.count,
        total_price: money(cents(line.price) * line.count),
        reason: REASONS,
        receipt_status: order.received ? 20 : 10,
        express_type: order.express_type,
        order_vercode: sortedCodes(codesOfLine(order, line)).map((code) => ({
          vercode_id: code.vercode_id,
          code: code.code,
          pay_money: money(paidFor(order, [code])),
          is_can_refund: isUsable(code) ? 1 : 0,
        })),
        is_ticket: 0,
        is_buy_and_give: line.free ? 1 : 0,
        is_refund_single: line.free ? 0 : 1,
        total_refund_money: money(amountOf(order, line)),
      }
    },
    'User.Refund/receiveTips': (call) => {
      const { order, line } = findGoods(call)
      // Other goods come in place of the money.
      if (call.params.type === '20') return {}
      // Called only for its refusal, so that used codes stop the buyer before a price is shown.
      returnedCodes(order, line, call.params.vercode_id)
      // Parts that do not apply are falsy and are filtered out before joining.
      const parts = [
        wayBack(order),
        cents(order.points_money) && '抵扣的积分按比例退回',
        order.coupon && '优惠券在全部商品退款后退回',
        cardIn(call.shop, line.goods_id) && '随礼的会员卡同时收回',
      ]
      return {
        ...quoteOf(call, order, line, call.params.vercode_id),
        refund_root: parts.filter(Boolean).join('，'),
      }
    },
    'User.Refund/receiveApply': once((call) => {
      const { order, line } = findGoods(call)
      const { type, apply_desc, vercode_id, image_id = '' } = call.params
      // All refusals come before the first write, so a refused application leaves the order, its
      // codes and the list as they were.
      if (line.refund?.status === 1) throw new Refusal('该商品已有进行中的售后申请，请勿重复提交')
      if (!order.paid || order.closed) throw new Refusal('订单状态已变化，请刷新后再试')
      const fault = refundFault(order, line)
      if (fault) throw new Refusal(fault)
      if (type !== String(ONLY_MONEY) && !(isSent(order) && order.received))
        throw new Refusal('收货后才能申请退货或换货')
      if (!apply_desc) throw new Refusal('请选择申请原因')
      const all = refunds(call.shop)
      const codes = returnedCodes(order, line, vercode_id)
      // A line without codes can be paid back once. Where there are codes, a paid refund leaves
      // the remaining ones open to another application.
      if (!order.codes.length && line.refund?.status === 3) throw new Refusal('该商品已经退款')
      // Goods bought with free ones go back together: with three usable codes, choosing two is
      // refused.
      if (line.free && codes.length < codesOfLine(order, line).filter(isUsable).length)
        throw new Refusal(WITH_GIFTS)
      // Splitting an empty text still gives one empty piece, which would become a picture without
      // an id.
      const files = image_id.split(',').filter(Boolean)
      const { money: paid } = quoteOf(call, order, line, vercode_id)
      line.refund = { status: 1 }
      for (const code of codes) code.is_refund = 1
      // New refunds go to the front to keep the newest first. The 0 makes the first id 1 when the
      // list is empty. asked starts the clocks in age.
      all.unshift({
        order_refund_id: Math.max(0, ...all.map(({ order_refund_id: id }) => id)) + 1,
        user_id: order.user_id,
        order_id: order.order_id,
        line,
        codes,
        asked: now(),
        ...OPEN,
        type: Number(type),
        create_time: minuteText(now()),
        order_goods_info: goodsInfo(line, paid, codes.length || undefined),
        express_type: order.express_type,
        apply_desc,
        code: codes.map(({ code }) => ({ code })),
        refund_image: files.map((id) => ({ file: { file_path: `${call.origin ?? ''}${UPLOADS}${id}` } })),
        ...ADDRESS,
      })
      return new Done('申请已提交')
    }),
    'User.Refund/refundList': (call) => {
      const rows = own(call).filter((refund) => isIn(call.params.status ?? '0', refund))
      // listRow comes after the spread, so it overrides whatever the request sends.
      return pageOf(rows.map(toRow), { ...call.params, listRow: '5' })
    },
    'User.Refund/refundDetail': (call) => ({ ...findOwn(call), line: undefined, codes: undefined }),
    'User.Refund/cancelApply': (call) => {
      const refund = findOwn(call)
      // The merchant agrees in the first pass more than a minute after the application, so
      // cancelling works only until then.
      if (refund.status !== 1 || refund.is_agree !== 0) throw new Refusal('商家已处理，无法取消')
      release(refund, CANCELLED)
      return new Done('已取消')
    },
    'User.Refund/userDeliverGoods': (call) => {
      const refund = findOwn(call)
      const { express_id, express_no } = call.params
      if (!express_id || !express_no) throw new Refusal('请填写物流公司和单号')
      if (refund.is_user_send) throw new Refusal('已经发过货了')
      if (refund.status !== 1 || refund.is_agree !== 10 || refund.type === ONLY_MONEY)
        throw new Refusal('售后申请已结束，请勿寄回商品')
      refund.is_user_send = 1
      refund.express_id = express_id
      refund.express_no = express_no
      // Starts the wait for payment or replacement in age, and keeps the refund from being closed
      // for a missing parcel.
      refund.sentBack = now()
      return new Done('发货成功', 1)
    },
    'User.Refund/userReceivingGoods': (call) => {
      const refund = findOwn(call)
      if (refund.status !== 1) throw new Refusal('售后申请已结束')
      if (!refund.is_bus_send) throw new Refusal('商家还没有发货')
      takeReplacement(refund)
      return new Done('已确认收货')
    },
    'Address/getAddressList': () => COMPANIES,
  },
  pass: (shop) => refunds(shop).forEach((refund) => age(shop, refund)),
  // The sample ids are fixed at 1 to 12, so this has to run before any application is stored, or
  // ids could repeat.
  history: (shop) => void refunds(shop).push(...createHistory(shop)),
} satisfies Theme
