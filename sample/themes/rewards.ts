import { picture } from '../pictures.ts'
import { createUserCoupon } from '../records/coupons.ts'
import { changePoints, pointsFor } from '../records/purse.ts'
import { Done, needUser, Refusal, themeMemory, type Call, type Theme } from '../theme.ts'

const banner = (motifs: string, tone: number, text: string) =>
  picture(motifs, { width: 690, height: 260, tone, text, banner: true })

/** What people have taken: "order/reward". */
const taken = themeMemory(() => new Set<string>())

const [POINTS, COUPON] = [1, 2]
const [BY_SHARING, READY, TAKEN] = [1, 2, 3]

const findOrder = ({ shop, params }: Call) =>
  shop.orders.find(({ order_id: id }) => String(id) === params.order_id)

const rewardsOf = (call: Call) => {
  const points = pointsFor(findOrder(call)?.pay_price)
  const rewards = [
    ...(points ? [{ reward_type: POINTS, title: `${points} 积分`, result: READY }] : []),
    { reward_type: COUPON, title: '下午茶折扣券', result: BY_SHARING },
  ]
  const isTaken = (type: number) => taken(call.shop).has(`${call.params.order_id}/${type}`)
  return rewards.map((one) => (isTaken(one.reward_type) ? { ...one, result: TAKEN } : one))
}

/** What a buyer finds after the payment: presents, and more to buy. */
export default {
  routes: {
    'paymarketing.Index/getWebPayMarketing': (call) => {
      const goods = call.shop.goods.map((listing) => listing.goods)
      const sales = call.shop.goods.filter(({ goods: { spike_id: id } }) => Number(id) > 0).slice(0, 4)
      const groups = goods.filter(({ group_id: id }) => Number(id) > 0).slice(0, 3)
      return {
        id: 1,
        relation: [
          {
            ...{ relation_type: 1, relation_picture: banner('⏰', 8, '整点秒杀') },
            relation_url: 'pages/mainPages/index/index',
            data: sales.map(({ goods: one, salePrices }) => ({
              ...one,
              price: salePrices?.[0] ?? one.goods_min_price,
              old_price: one.goods_min_price,
            })),
          },
          {
            ...{ relation_type: 2, relation_picture: banner('🎉🎁', 265, '约上朋友更便宜') },
            relation_url: 'pages/mainPages/index/index',
            data: groups.map((one) => ({
              ...one,
              groups_price: one.sku[0].groups_price,
              original_price: one.sku[0].goods_price,
              group_number: 3,
            })),
          },
        ],
        reward: rewardsOf(call),
      }
    },
    'paymarketing.Index/receiveRecord': (call) => {
      const { shop, params } = call
      const user = needUser(call)
      const reward = rewardsOf(call).find(({ reward_type: type }) => String(type) === params.reward_type)
      if (!reward || reward.result === TAKEN) throw new Refusal('奖励已领取')
      taken(shop).add(`${params.order_id}/${reward.reward_type}`)
      if (reward.reward_type === POINTS) {
        changePoints(shop, user, pointsFor(findOrder(call)?.pay_price), '消费奖励')
      } else {
        const coupon = { name: reward.title, coupon_type: 20, discount: '8.5' }
        shop.userCoupons.unshift(createUserCoupon(user, coupon))
      }
      return new Done('领取成功')
    },
  },
} satisfies Theme
