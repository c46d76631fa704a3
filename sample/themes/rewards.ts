import { picture } from '../pictures.ts'
import { money, saleGoods } from '../prices.ts'
import { createUserCoupon } from '../records/coupons.ts'
import { keptOf } from '../records/orders.ts'
import { pointsFor } from '../records/purse.ts'
import { COUPON, POINTS, takenRewards, takePoints } from '../records/rewards.ts'
import { Done, needUser, once, Refusal, type Call, type Theme } from '../theme.ts'

const banner = (motifs: string, tone: number, text: string) =>
  picture(motifs, { width: 690, height: 260, tone, text, banner: true })

const [READY, TAKEN] = [2, 3]

/** The order, and those that were paid together with it. */
const paidOrders = ({ shop, params, user }: Call) =>
  shop.orders.filter(
    ({ order_id: id, paidWith = id, user_id: owner, paid, closed }) =>
      paid && !closed && String(paidWith) === params.order_id && owner === user?.user_id,
  )

const rewardsOf = (call: Call) => {
  const points = paidOrders(call).reduce((sum, order) => sum + pointsFor(money(keptOf(order))), 0)
  const rewards = [
    ...(points ? [{ reward_type: POINTS, title: `${points} 积分`, result: READY }] : []),
    { reward_type: COUPON, title: '下午茶折扣券', result: READY },
  ]
  const isTaken = (type: number) => takenRewards(call.shop).has(`${call.params.order_id}/${type}`)
  return rewards.map((one) => (isTaken(one.reward_type) ? { ...one, result: TAKEN } : one))
}

/** What a buyer finds after the payment: presents, and more to buy. */
export default {
  routes: {
    'paymarketing.Index/getWebPayMarketing': (call) => {
      const { goods } = call.shop
      const sales = saleGoods(goods, 0).filter(({ stk: left }) => left > 0)
      const groups = goods.filter(({ more }) => more.groupData?.is_show_groups)
      return {
        id: 1,
        relation: [
          {
            relation_type: 1,
            relation_picture: banner('⏰', 8, '整点秒杀'),
            relation_url: 'pages/mainPages/index/index',
            data: sales.slice(0, 4),
          },
          {
            relation_type: 2,
            relation_picture: banner('🎉🎁', 265, '约上朋友更便宜'),
            relation_url: 'pages/mainPages/index/index',
            data: groups.slice(0, 3).map(({ goods: one, more }) => ({
              ...one,
              groups_price: more.groupData?.groups_price,
              original_price: more.groupData?.min_price,
              group_number: more.groupData?.join_num,
            })),
          },
        ],
        reward: rewardsOf(call),
      }
    },
    'paymarketing.Index/receiveRecord': once((call) => {
      const { shop, params } = call
      const user = needUser(call)
      const orders = paidOrders(call)
      if (!orders.length) throw new Refusal('订单付款后才能领取奖励')
      const reward = rewardsOf(call).find(({ reward_type: type }) => String(type) === params.reward_type)
      if (!reward || reward.result === TAKEN) throw new Refusal('奖励已领取')
      takenRewards(shop).add(`${params.order_id}/${reward.reward_type}`)
      if (reward.reward_type === POINTS) orders.forEach((order) => takePoints(shop, user, order))
      else {
        const [{ order_id }] = orders
        const coupon = { name: reward.title, coupon_type: 20, discount: '8.5', order_id }
        shop.userCoupons.unshift(createUserCoupon(user, coupon))
      }
      return new Done('领取成功')
    }),
  },
} satisfies Theme
