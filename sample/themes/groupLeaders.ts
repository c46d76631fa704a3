/*
 * Gives neighbours who collect orders for others a desk of their own: they apply, see what is due,
 * confirm what arrived, hand it over and follow their earnings. Orders are read by their
 * timestamps, first paid, then shipped, then received, and the routes pick those that stand at the
 * right step. Applications and reminders are kept in the leader desk, commissions and withdrawals
 * in the leader's wallet. history appoints the first user as leader and fills the past weeks with
 * orders.
 */
import { DAY, dayOf, dayText, HOUR, now, timeText } from '../clock.ts'
import { picture } from '../pictures.ts'
import { cents, money } from '../prices.ts'
import { arrivalOf, createCommunityOrder } from '../records/communityOrders.ts'
import { handOver } from '../records/deals.ts'
import { FRIENDS } from '../records/friends.ts'
import {
  appointLeader,
  completeOrders,
  confirmArrival,
  countOf,
  daysOf,
  leaderDesk,
  leadOf,
  needLead,
  paidAt,
  reviewed,
  rowOf,
  stockOf,
} from '../records/leaderDesk.ts'
import { keptLines, type Order } from '../records/orders.ts'
import { COMMISSION, isFree, LEADER_RATE, leaderWallet, sum, takeOutRegularly } from '../records/wallets.ts'
import { Done, needUser, pageOf, Refusal, type Call, type Theme } from '../theme.ts'
import { drawPoster } from './posters.ts'
import { REGIONS } from './site.ts'

const RIGHTS = [
  '<p>· 每单赚 8% 佣金，邻居提货三天后即可提现</p>',
  '<p>· 平台送货到您的自提点，不用压货</p>',
  '<p>· 团长专属价，自己买菜也省钱</p>',
].join('')

/**
 * The size sent as list_rows wins; otherwise the route's own default applies, which is 10 unless
 * it passes another.
 */
const ofPage = ({ params }: Call, rows: unknown[], size = '10') =>
  pageOf(rows, { ...params, listRow: params.list_rows ?? size })

/** What the leader has earned by each line of an order, the newest first. */
const salesOf = (call: Call) => {
  // An income knows its goods only by name, with COMMISSION added to it. Taking that off must
  // leave the exact name in the shop, or the row loses its picture; the money and count still
  // show. reg_is_reach is 1 when the income is free to withdraw and 2 while it is held back.
  const { goods } = call.shop
  return leaderWallet(call.shop, needUser(call).user_id).incomes.map((income) => {
    const goods_name = income.name.replace(COMMISSION, '')
    const sold = goods.find((one) => one.goods.goods_name === goods_name)
    return {
      goods_name,
      goods_img: String(sold?.goods.goods_image ?? ''),
      reg_money: income.money,
      total_num: income.count,
      create_time: timeText(income.at),
      reg_is_reach: isFree(income) ? 1 : 2,
    }
  })
}

/** What neighbours like to buy together. */
const BASKETS: [id: number, count: number][][] = [
  [
    [3007, 1],
    [3009, 2],
  ],
  [[3016, 1]],
  [
    [3001, 2],
    [3013, 1],
  ],
  [[3012, 1]],
  [
    [3004, 3],
    [3008, 2],
    [3011, 1],
  ],
  [[3002, 1]],
  [
    [3015, 1],
    [3010, 1],
  ],
]
/**
 * Together with the factor in history this makes 60 orders, three for every two days.
 */
const PAST_DAYS = 40

/** Neighbours apply to collect the orders of the others; they confirm what arrives, and hand it over. */
export default {
  routes: {
    'cgp.Regapply/applyStatus': (call) => {
      const own = reviewed(call)
      if (!own) return []
      const { province_id = '', city_id = '', region_id = '' } = own.form
      // A code that REGIONS does not know is shown as it is.
      const [province, city, region] = [province_id, city_id, region_id].map((code) => REGIONS[code] ?? '')
      const address = { province, city, region, detail: own.form.detail }
      return { ...own.form, address, status: own.status, reason: own.reason }
    },
    'cgp.RegApply/apply': (call) => {
      const { user_id } = needUser(call)
      // Only an application under review blocks a new one, so somebody who was turned down can
      // apply again. The newest goes to the front of the list.
      if (reviewed(call)?.status === 3) throw new Refusal('您的申请正在审核中')
      const { user_name, phone, detail, community, province_id, city_id, region_id } = call.params
      if (!province_id) throw new Refusal('请选择所在地区')
      const form = { user_name, phone, detail, community, province_id, city_id, region_id }
      const { applications } = leaderDesk(call.shop)
      applications.unshift({ user_id, status: 3, reason: '', at: now(), form })
      return null
    },
    'cgp.reg/equity': () => ({ is_equity: 1, equity: RIGHTS }),
    'cgp.Reg/regCore': (call) => {
      const { user_id } = needUser(call)
      const application = reviewed(call)
      const own = leadOf(call)
      if (!own) {
        const states: Record<number, string> = {
          3: '您的申请正在审核中，请耐心等待',
          4: '您的申请未通过，请修改后重新提交',
        }
        // Someone who does not lead gets a message with code 0 in place of figures. States 3 and 4
        // have their own text; no application at all counts as 0 and falls through to the general
        // one.
        return new Done(states[application?.status ?? 0] ?? '您还不是团长，请先提交申请', { code: 0 })
      }
      const orders = paidAt(call.shop, own)
      const wallet = leaderWallet(call.shop, user_id)
      const { incomes, withdrawals } = wallet
      const collected = orders.filter(({ received }) => received).length
      // Withdrawals are kept in one list, and their status tells which total they belong to.
      const ofStatus = (status: number) => sum(withdrawals.filter((one) => one.status === status))
      // The sum of yrz is what was earned less what is still frozen, worked out in cents to avoid
      // rounding errors: 50.00 earned with 12.50 frozen gives 37.50. Orders not yet collected are
      // likewise the rest of all orders.
      return {
        address: `${own.title} ${own.detail}`,
        dl_order_info: {
          sum_order_num: orders.length,
          sum_goods_num: countOf(incomes),
          zt_order_num: collected,
          nozt_order_num: orders.length - collected,
          sum_money: sum(incomes),
        },
        my_assets: {
          yrz: money(cents(sum(incomes)) - cents(wallet.frozen)),
          wrz: wallet.frozen,
          ytx: ofStatus(3),
          txz: ofStatus(2),
          wtx: wallet.balance,
        },
        new_order: salesOf(call).slice(0, 3),
      }
    },
    'cgp.Reg/regCoreDetail': (call) => {
      const { goods_name = '', reg_is_reach, time } = call.params
      const { frozen } = leaderWallet(call.shop, needUser(call).user_id)
      // Time is compared with the beginning of the written time, so a shorter text covers a longer
      // period.
      const found = salesOf(call).filter(
        (row) =>
          row.goods_name.includes(goods_name) &&
          (!reg_is_reach || String(row.reg_is_reach) === reg_is_reach) &&
          (!time || row.create_time.startsWith(time)),
      )
      // The totals come from all incomes, so they stay the same whatever the filters leave in the
      // list.
      const all = sum(leaderWallet(call.shop, needUser(call).user_id).incomes)
      const figures = { sum_money: all, yrz_money: money(cents(all) - cents(frozen)), wrz_money: frozen }
      return { ...ofPage(call, found), ...figures }
    },
    'cgp.Reg/regStock': (call) => {
      // Each day lists its goods with two separate counts: order_num for orders and number for
      // people. Someone with two orders that day adds 2 to the first and 1 to the second.
      const data = daysOf(call).map(([stockTime, orders]) => {
        const goods_lists = stockOf(call.shop, orders)
        const total_num = countOf(goods_lists.map(({ total_num: count }) => ({ count })))
        const number = new Set(orders.map(({ user_id }) => user_id)).size
        return { stockTime, total_num, order_num: orders.length, number, goods_lists }
      })
      const rows = data.flatMap(({ goods_lists }) => goods_lists)
      // Adds up pieces, not rows. Status 3 means arrived and anything below it is still on its
      // way, so a row lands in one of the two figures.
      const numberOf = (isCounted: (status: number) => boolean) =>
        countOf(rows.filter(({ status }) => isCounted(status)).map(({ total_num: count }) => ({ count })))
      return {
        sum_stock_num: numberOf(() => true),
        stock_on_num: numberOf((status) => status < 3),
        stock_up_num: numberOf((status) => status === 3),
        data: data.length ? data : '',
      }
    },
    'cgp.Reg/confirm': (call) => {
      const { stockTime, goods_ids = '' } = call.params
      // daysOf reads the day from stock_time, but this page sends stockTime, so it gets a copy of
      // the call with that single parameter. The other filters of the request are left out on
      // purpose of finding just the day.
      const [day] = daysOf({ ...call, params: { stock_time: stockTime } })
      if (!day || !goods_ids) throw new Refusal('没有找到这一天的备货')
      const [, orders] = day
      const ids = goods_ids.split(',')
      // One of the named goods still waiting is enough. The whole list of ids is then handed on,
      // including those that were confirmed before.
      if (!stockOf(call.shop, orders).some((row) => ids.includes(String(row.goods_id)) && row.status === 2))
        throw new Refusal('这些商品已经确认到货')
      confirmArrival(call.shop, orders, ids)
      return new Done('确认到货成功')
    },
    'cgp.Reg/scanDetail': (call) => {
      const { user_id, order_id } = call.params
      // Narrows to what can be handed over now: arrived and not yet collected. The person and the
      // order are optional filters, so with neither the leader sees all that wait.
      const waiting = paidAt(call.shop, needLead(call)).filter(
        (order) =>
          order.shipped &&
          !order.received &&
          (!user_id || String(order.user_id) === user_id) &&
          (!order_id || String(order.order_id) === order_id),
      )
      // An order with three kept lines gives three rows, each with the order_id needed to confirm
      // it. The page expects the picture as img, hence the renaming.
      const rows = waiting.flatMap((order) =>
        keptLines(order).map((line) => {
          const { goods_img: img, ...row } = rowOf(line)
          return { ...row, img, order_id: order.order_id }
        }),
      )
      return ofPage(call, rows)
    },
    'cgp.Reg/confirmZt': (call) => {
      const ids = (call.params.order_id ?? '').split(',')
      // Looks among the leader's own orders only, so ids that belong to another leader are
      // dropped, as are those already collected.
      const waiting = paidAt(call.shop, needLead(call)).filter(
        ({ order_id, shipped, received }) => ids.includes(String(order_id)) && shipped && !received,
      )
      if (!waiting.length) throw new Refusal('这些商品已经提货')
      // handOver does the work inside the filter, so each order has to be visited. With some() in
      // its place the loop would end at the first success and leave the rest uncollected. The
      // refusal comes only if none went through.
      if (!waiting.filter((order) => handOver(call.shop, order)).length)
        throw new Refusal('这些商品正在售后，暂时不能提货')
      return new Done('提货成功')
    },
    'cgp.Reg/ztDetail': (call) => {
      const collectedOf = (orders: Order[]) => orders.filter(({ received }) => received).length
      const days = daysOf(call)
      const all = days.flatMap(([, orders]) => orders)
      const rows = days.map(([stockTime, orders]) => ({
        stockTime,
        now_date_num: orders.length,
        y_zt_num: collectedOf(orders),
        w_zt_num: orders.length - collectedOf(orders),
        order_lists: orders.flatMap((order) =>
          keptLines(order).map((line) => ({
            ...rowOf(line),
            name: order.buyer.name,
            is_zt: order.received ? 1 : 0,
            create_time: timeText(order.created),
          })),
        ),
      }))
      // The totals cover all days found, not just those on the page: 5 orders with 3 collected
      // leave 2.
      const [sum_zt_num, y_zt_num] = [all.length, collectedOf(all)]
      return { ...ofPage(call, rows, '5'), sum_zt_num, y_zt_num, w_zt_num: sum_zt_num - y_zt_num }
    },
    'cgp.Reg/cgpReminder': (call) => {
      // The day is the one on which the order was paid, written as dayText writes it.
      const open = paidAt(call.shop, needLead(call)).filter(
        ({ paid, received }) => dayText(paid) === call.params.stock_time && !received,
      )
      // Only orders that have arrived are reminded. The two refusals keep apart a day with nothing
      // left to collect and one whose goods have not come yet.
      const orders = open.filter(({ shipped }) => shipped)
      if (!open.length) throw new Refusal('当天的订单都已提货')
      if (!orders.length) throw new Refusal('当天的商品还没有确认到货')
      const { reminded } = leaderDesk(call.shop)
      reminded.push(...orders.map((order) => ({ order, at: now() })))
      return null
    },
    'cgp.Reg/getQrcode': (call) => {
      const own = needLead(call)
      // Both the page and the entry carry the leader's reg_id, so the two must name the same
      // leader.
      return drawPoster(call, {
        pictures: [picture('🧺🍊', { tone: 110 })],
        title: `${own.title}的邻居们`,
        price: '一起团购更划算',
        page: `pages/subPages/cgp/index/index?reg_id=${own.reg_id}`,
        entry: ['cgp', `reg_id=${own.reg_id}`],
      })
    },
  },
  pass: completeOrders,
  history(shop) {
    const [shopper] = shop.users
    const [community, detail] = ['东方通信大厦', '文三路 398 号 一楼物业前台']
    // The leader must be appointed before the loop, because each order below carries his reg_id.
    const { reg_id: leader, phone } = appointLeader(shop, shopper, community, detail)
    const region = { province_id: '330000000', city_id: '330100000', region_id: '330106000' }
    const form = { user_name: shopper.nickName, phone, detail, community, ...region }
    leaderDesk(shop).applications.push({ user_id: shopper.user_id, status: 1, reason: '', at: now(), form })
    for (let place = 0; place < PAST_DAYS * 1.5; place += 1) {
      const { user_id, nickName: name } = FRIENDS[(place * 5) % FRIENDS.length]
      const goods = BASKETS[place % BASKETS.length]
      // Places 0 and 1 fall on today, 2 on yesterday, 3 and 4 on the day before. The hour runs
      // from 11 to 20. The upper limit keeps today's orders at least an hour in the past, whatever
      // the time of day.
      const paid = Math.min(
        dayOf() - Math.floor(place / 1.5) * DAY + (11 + (place % 10)) * HOUR,
        now() - HOUR,
      )
      // An arrival that still lies ahead is stored as 0, which the desk reads as not shipped.
      const shipped = arrivalOf(paid) < now() ? arrivalOf(paid) : 0
      // Some come for it a day later.
      const received = shipped + (place % 4 ? 3 : 26) * HOUR
      const order = { user_id, leader, goods, paid, buyer: { name, phone: `1370000${user_id}0` }, shipped }
      // The check of shipped is needed: with 0 the time of collecting would be a few hours after
      // zero, long past, and an order still on its way would count as collected.
      const taken = shipped && received < now() ? received : 0
      shop.orders.push(createCommunityOrder(shop, { ...order, received: taken }))
    }
    takeOutRegularly(leaderWallet(shop, shopper.user_id), LEADER_RATE, [2, 3])
  },
} satisfies Theme
