import { kindOf } from '../../src/components/goods/kinds.ts'
import { dayText, minuteText, now } from '../clock.ts'
import { money } from '../prices.ts'
import { qrCode } from '../qrCodes.ts'
import {
  bindToInviter,
  circleOf,
  commissionRow,
  earnedFrom,
  isSettled,
  isWithin,
  inviterOf,
  levelOf,
  levelsFor,
  overAt,
  promotedGoods,
  rewardFor,
  rewardSellers,
  salesOf,
  settledAt,
  type TeamMember,
} from '../records/dealers.ts'
import { findListing } from '../records/goods.ts'
import { OPERATOR } from '../records/operator.ts'
import { sellersOf } from '../records/places.ts'
import { menuEntry } from '../records/userMenu.ts'
import { dealerWallet, earningsOf } from '../records/wallets.ts'
import { needUser, pageOf, Refusal, themeMemory, type Call, type Theme } from '../theme.ts'
import { reviewedApplication } from './dealerApplications.ts'
import { recordOf } from './orders.ts'

/** How the operator runs his distribution. */
export const programme = themeMemory(() => ({
  /** "1": the team by its levels; "2": customers and sellers. */
  team_diy: '1',
  /** How many levels count. */
  depth: 3,
  is_move_protect: 0,
  /** Whoever has spent enough gets it back, in place of commissions. */
  is_dealer_free_open: 0,
}))

/** Everybody else is sent to the application. */
export const needDealer = (call: Call) => {
  const user = needUser(call)
  const application = reviewedApplication(call.shop, user)
  if (!user.dealer_user) {
    const isWaiting = application?.status === 10
    const message = isWaiting ? '您的申请正在审核中，请耐心等待' : '您还不是推广员，请先提交申请'
    throw new Refusal(message, 0, { code: 10 })
  }
  return { user, ...circleOf(call.shop, user.user_id) }
}

const AGREEMENT = [
  '1. 好友通过您的链接或海报下单，您获得相应比例的佣金。',
  '2. 订单完成 5 天后佣金结算，结算后即可提现。',
  '3. 订单退款时，对应的佣金会一并收回；已提现的，从之后的佣金中扣除。',
  '4. 请如实介绍商品，不得夸大宣传或骚扰他人。',
]
  .map((line) => `<p>${line}</p>`)
  .join('')

const bringsOf = (call: Call, { id }: TeamMember) =>
  needDealer(call).commissions.filter(({ buyer }) => buyer.id === id)

const memberRow = (call: Call, member: TeamMember) => {
  const { id, avatarUrl, nickName, isSeller, invited, joined, task } = member
  const brought = bringsOf(call, member)
  const missing = task && { ...task, order_num: Math.max(0, task.order_num - brought.length) }
  return {
    id,
    avatarUrl,
    nickName,
    level: isSeller ? 1 : 0,
    referee_num: invited,
    total_order: brought.length,
    rebate_money: earnedFrom(brought),
    create_time: minuteText(joined),
    ...(missing && {
      work: { work: task, have_work: missing },
      work_status: !missing.order_num,
      release_time: dayText(joined + 180 * 86_400),
    }),
  }
}

const newGoods = (call: Call) =>
  promotedGoods(call.shop)
    .sort((one, other) => Number(other.goods_id) - Number(one.goods_id))
    .slice(0, 8)
    .map((goods) => {
      const { goods_id, goods_name, image, goods_price } = goods
      return {
        goods_id,
        goods_name,
        image,
        goods_price,
        rebate_commission: money(rewardFor(levelOf(call), goods_price)),
      }
    })

/** What distributors see of their team, their levels and their commissions. */
export default {
  routes: {
    'user.dealer.User/getDealerLv': (call) => {
      const { team } = needDealer(call)
      const { team_diy: style, depth, is_move_protect } = programme(call.shop)
      const sellers = team.filter(({ isSeller }) => isSeller).length
      return {
        lv: style === '1' ? depth : 1,
        is_move_protect,
        user_count: team.length - sellers,
        dealer_count: sellers,
      }
    },
    'user.dealer.User/getDistributor': (call) => {
      const { user, team } = needDealer(call)
      const { team_diy, is_dealer_free_open, is_move_protect } = programme(call.shop)
      const { balance, total, day, month } = earningsOf(dealerWallet(call.shop, user.user_id))
      const [first_num, second_num, third_num] = ['1', '2', '3'].map((lv) => team.filter(isWithin(lv)).length)
      return {
        avatarUrl: user.avatarUrl,
        real_name: user.real_name || reviewedApplication(call.shop, user)?.name || user.nickName,
        referee_name: inviterOf(call.shop, user)?.nickName ?? OPERATOR,
        referee_id: user.user_id,
        leave_open: 1,
        is_show_license: 1,
        license: AGREEMENT,
        team_diy,
        is_move_protect,
        total_num: team.length,
        first_num,
        second_num,
        third_num,
        Day_money: day,
        month_money: month,
        total_money: total,
        money: balance,
        is_dealer_free_open,
        dealer_free_res: {
          withdrawals: '128.00',
          surplus_money: '72.00',
          total_consumption: '1860.40',
          money: '260.40',
        },
        dealer_free_explain: '<p>每消费满 200 元，免单 20 元。</p><p>免单金额可以提现，也可以继续消费。</p>',
        goods: newGoods(call),
      }
    },
    'user.dealer.User/bindingDistribution': ({ shop, user, params }) => {
      if (user) bindToInviter(shop, user, params.referee_id)
    },
    'user.dealer.User/getStaffNum': (call) => {
      const { team } = needDealer(call)
      const { lv = '0', type, types, nickName = '' } = call.params
      const members = types
        ? team.filter(({ isSeller }) => isSeller === (types === '1'))
        : team.filter(isWithin(lv))
      const buyers = members.filter((member) => bringsOf(call, member).length)
      const rows = members
        .filter(({ isSeller }) => !type || isSeller === (type === '2'))
        .filter(({ nickName: name }) => name.includes(nickName.trim()))
      const sheet = pageOf(rows, { ...call.params, listRow: '15' })
      return {
        ...sheet,
        data: sheet.data.map((member) => memberRow(call, member)),
        total_team: members.length,
        order_team: buyers.length,
        notOrder_team: members.length - buyers.length,
      }
    },
    'user.dealer.User/getStaffDetail': (call) => {
      const member = needDealer(call).team.find(({ id }) => String(id) === call.params.id)
      if (!member) throw new Refusal('没有找到这位成员')
      const { referee_num: total_team, ...row } = memberRow(call, member)
      const orders = bringsOf(call, member)
        .filter(({ isCard }) => Boolean(isCard) === (call.params.is_settled === '3'))
        .map(commissionRow)
        .map((order) => ({ ...order, order_id: order.order_id || order.member_order_id }))
      return { ...row, referee: { total_team }, order: pageOf(orders, { ...call.params, listRow: '10' }) }
    },
    'user.dealer.User/getMyAssets': (call) => {
      const { commissions } = needDealer(call)
      const { is_settled: kind } = call.params
      const settled = commissions.filter(isSettled)
      const open = commissions.filter((one) => !isSettled(one))
      const rows = kind === '0' ? open : kind === '1' ? settled : commissions
      return {
        ...pageOf(rows.map(commissionRow), { ...call.params, listRow: '10' }),
        total_money: earnedFrom(commissions),
        settled_money: earnedFrom(settled),
        notSettled_money: earnedFrom(open),
      }
    },
    'user.dealer.Order/detail': (call) => {
      const found = needDealer(call).commissions.find(({ id }) => String(id) === call.params.dealer_id)
      if (!found) throw new Refusal('订单不存在')
      const { buyer, title, goods, count, paid, earned, at, order, line, isCard } = found
      const isSent = order ? Boolean(order.address) : kindOf(goods).sending === 'chosen'
      // Nobody sends a membership, or fetches it.
      const isNothing = isCard && !line
      return {
        is_show_user: 1,
        name: order?.buyer.name ?? buyer.nickName,
        mobile: order?.buyer.phone ?? buyer.mobile,
        express_type: isNothing ? '' : isSent ? 1 : 2,
        address: order?.address ?? { detail: '文三路 199 号 12 幢 2 单元 601 室' },
        store: isNothing
          ? null
          : (order?.store ?? sellersOf(call.shop, findListing(call, goods.goods_id))[0]),
        goods: {
          image: goods.image,
          goods_name: title,
          goods_attr: line?.goods_attr ?? goods.sku[0].title ?? '',
          goods_price: line?.price ?? money(paid / count),
          total_num: count,
          total_pay_price: money(paid),
        },
        total_pay_price: money(paid),
        rebate_commission: money(earned),
        order_no: commissionRow(found).order_no,
        app_state_text:
          order && line
            ? recordOf(call, order).app_state_text
            : overAt(found) <= now()
              ? '已完成'
              : isSent
                ? '待收货'
                : '待使用',
        pay_time: at,
        settle_time: isSettled(found) ? settledAt(found) : 0,
      }
    },
    'user.dealer.Leave/LeaveList': (call) => {
      needDealer(call)
      const data = levelsFor(call).map(({ title: leave_title }, place) => ({
        leave_id: place + 1,
        leave: place + 1,
        leave_title,
      }))
      return { data, self_leave: levelOf(call) }
    },
    'user.dealer.Leave/Leave': (call) => {
      needDealer(call)
      const level = levelsFor(call)[Number(call.params.leave_id) - 1]
      if (!level) throw new Refusal('没有这个等级')
      const [leave_commission_1, leave_commission_2, leave_commission_3] = level.rates
      return {
        leave_commission_1,
        leave_commission_2,
        leave_commission_3,
        dealer_money_type: '10',
        leave_type: level.any,
        leave_where: level.ways,
      }
    },
    'user.dealer.User/getDistributionExtension': (call) => {
      const { user } = needDealer(call)
      const link = (way: string) =>
        `${call.origin ?? ''}/?from=${way}#/pages/mainPages/index/index?referee_id=${user.user_id}`
      const [weChat_url, wxApp_url] = [link('account'), link('program')]
      return { weChat_url, wxApp_url, weChat_qrcode: qrCode(weChat_url), wxApp_qrcode: qrCode(wxApp_url) }
    },
  },
  compose(shop) {
    shop.onPaid.push((order) => {
      const buyer = shop.users.find(({ user_id }) => user_id === order.user_id)
      if (buyer) rewardSellers(shop, buyer, order.asked.userDeaerID, salesOf(shop, order))
    })
    shop.setting.dealer_basic = {
      is_open: '1',
      user_diy: '1',
      is_show_referee: 1,
      is_refresh: 1,
      my_shop_is_copy: 1,
      shop_copy_text: '本地好店都在这里，现在下单有优惠，点链接就能逛：',
      show_join_or_not: '1',
      in_join_title: '成为推广员，分享就有收入',
      in_join_content: '推荐好友购买本商品，最高可得 {$dealer_money} 元',
    }
    shop.setting.diy_font = {
      fxs: '推广员',
      center: '推广中心',
      assets: '我的佣金',
      team: '我的团队',
      new: '新品推荐',
      offline: '普通用户',
      goods: '推广商品',
      apply: '申请成为推广员',
      equity: '推广员权益',
      customer: '我的客户',
      record: '推广记录',
      my_shop: '推广商品',
      detailed: '提现记录',
      to_examine: '提交审核',
      d_selling: '自购返',
      g_selling: '团队赚',
      up_shop: '邀请好友成为推广员',
      managerProfit: '好友下单，您也有收入',
      commission: '推广佣金',
      buy_commission: '好友下单后到账',
    }
    shop.userMenu.push(menuEntry(50, 'dealer', '💹', '推广中心', 'pages/subPages/dealer/index/index'))
  },
} satisfies Theme
