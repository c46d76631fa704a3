import { icon } from '../icons.ts'
import type { Shop } from '../shop.ts'
import { keptBy } from './coupons.ts'
import { levelOf, levelsFor } from './dealers.ts'
import { CLUB_CARD, memberCards } from './membership.ts'
import { rechargePlans } from './purse.ts'
import type { User } from './user.ts'
import { dealerWallet, earningsOf } from './wallets.ts'

const INK = '#4a4f57'

const ORDERS = [
  {
    name: '我的订单',
    url: 'pages/mainPages/order/index?type=all',
    list: [
      { icon: 'payment', img: icon('wallet', INK), name: '待付款', url: '' },
      { icon: 'delivery', img: icon('box', INK), name: '待发货', url: '' },
      { icon: 'received', img: icon('truck', INK), name: '待收货', url: '' },
      { icon: 'refund', img: icon('refund', INK), name: '退款/售后', url: '' },
    ],
  },
]

const [, { balance: paid, money: gift }] = rechargePlans
const rechargeOffer = `充 ${Number(paid)} 送 ${Number(gift)}`

const [{ card_price, card_marking_price }] = memberCards
const cardOffer = `开卡立省 ${Number(card_marking_price) - Number(card_price)} 元`

const earnedBy = (shop: Shop, userId: number) => {
  const {
    balance: dealer_money,
    frozen_balance: no_settled_money,
    day,
  } = earningsOf(dealerWallet(shop, userId))
  return { dealer_money, no_settled_money, day_money: day }
}

const dealerOf = (shop: Shop, user: Omit<User, 'password'>) => {
  const asker = { shop, user }
  const [own, next] = levelsFor(asker).slice(levelOf(asker) - 1)
  return {
    user_diy: '1',
    is_open: '1',
    ...earnedBy(shop, user.user_id),
    is_dealer_leave: '1',
    leave_title: own.title,
    leave_diy: '2',
    member_dealer: '2',
    team_diy: '1',
    leave_last_info: next && { leave_title: next.title, leave_where: next.ways },
  }
}

/** What the app knows of whoever is logged in, and what the operator offers him. */
export const userDetail = (user: Omit<User, 'password'> | null, shop: Shop) => ({
  userInfo: user && { ...user, coupon: keptBy(shop, user).filter((one) => !one.bonus_id).length },
  orderCount: {
    send: shop.orders.filter(
      (order) => order.user_id === user?.user_id && order.paid && !order.received && !order.closed,
    ).length,
    redEnvelopes: keptBy(shop, user).filter((one) => one.bonus_id).length,
  },
  menus: Object.fromEntries(
    shop.userMenu
      .filter(({ id }) => !(id === 'apply' && user?.dealer_user))
      .map(({ id, ...entry }) => [id, entry]),
  ),
  orderAllType: ORDERS,
  member_Info: {
    is_open: '1',
    card_title: CLUB_CARD,
    card_describe_first: '全年预计可省 860 元',
    card_describe_second: '会员价、专享券和生日礼都在这里',
    card_button_first: '立即开通',
    card_button_second: '查看权益',
  },
  control: {
    is_balance: 1,
    is_integral: 1,
    is_e_credit_score: 1,
    is_dealer_balance: user?.dealer_user ? 1 : 0,
    is_member_card: 1,
    member_card_money: cardOffer,
    member_card_link: '',
    is_recharge_gift: 1,
    recharge_gift_money: rechargeOffer,
    recharge_gift_link: '',
  },
  dealer: user?.dealer_user ? dealerOf(shop, user) : null,
})
