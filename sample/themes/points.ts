import { DAY, now } from '../clock.ts'
import { cents, money } from '../prices.ts'
import { offeredForPoints } from '../records/coupons.ts'
import type { Goods } from '../records/goods.ts'
import { BALANCE_WORD, ledger, spendPoints, type Movement } from '../records/purse.ts'
import { needUser, pageOf, type Theme } from '../theme.ts'
import { freeCoupons } from './couponCentre.ts'

const POINTS = [
  [-200, '兑换“满 50 减 10 元券”'],
  [-88, '积分抵扣：手冲咖啡双人下午茶'],
  [168, '消费奖励：东坡肉、龙井虾仁双人餐'],
  [-500, '兑换“周末早午餐八折券”'],
  [-30, ''],
  [-120, '积分抵扣：西湖龙井明前礼盒（含手提袋与冲泡说明）'],
] as const

const BALANCE = [
  [-8900, '向日葵与尤加利 花束'],
  [-2200, '片儿川面 + 卤蛋 单人午餐'],
  [23_000, '充值 200 元，赠送 30 元'],
] as const

/** What somebody has had and spent over the months, the newest first. */
const pastOf = (
  user_id: number,
  purse: Movement['purse'],
  kinds: readonly (readonly [number, string])[],
  count: number,
) =>
  Array.from({ length: count }, (_, place): Movement => {
    const [change, explain] = kinds[place % kinds.length]
    return { user_id, purse, change, explain, time: now() - Math.round((place * 4.3 + 0.4) * DAY) }
  })

const INCOME = '1'

/** Rows of the ledger: those that went out carry their sign. */
const toRow = ({ time: pay_time, purse, change, explain }: Movement) => ({
  ...{ pay_time, types: change < 0 ? 2 : 1, explain },
  update_money: purse === 'balance' ? money(change) : String(change),
})

/** Every third of the goods can be had partly for points. */
export const inPoints = (goods: Goods[]) =>
  goods
    .filter(({ goods_id: id }) => Number(id) % 3 === 1)
    .map((one) => {
      const price = Number(one.goods_price)
      const points = Math.max(50, Math.floor(price / 5) * 50)
      const goods_min_price = Math.max(0.1, price - points / 100).toFixed(2)
      return { ...one, dk_integral: `${points}.00`, goods_min_price }
    })

/** What points have been spent on, and what they buy. */
export default {
  routes: {
    'balance.Balance/balanceAndIntIntegral': (call) => {
      const { user_id } = needUser(call)
      const { start_time: start = 0, end_time: end = Infinity, classs, types = '0' } = call.params
      const purse = classs === '1' ? 'points' : 'balance'
      const rows = ledger(call.shop)
        .filter((one) => one.user_id === user_id && one.purse === purse)
        .filter(({ change }) => types === '0' || change > 0 === (types === INCOME))
        // The last day counts as a whole.
        .filter(({ time }) => time >= Number(start) && time < Number(end) + DAY)
        .map(toRow)
      return pageOf(rows, call.params)
    },
    /** The mall has only these; the coupon centre the free ones too. */
    'Coupon/getCouponCenter': (call) => {
      const forPoints = offeredForPoints(call.shop, call.user)
      return pageOf(call.params.is_integral ? forPoints : [...freeCoupons(call), ...forPoints], call.params)
    },
  },
  compose(shop) {
    shop.setting.balance = {
      ...{ balance_str: BALANCE_WORD, integral_str: '积分', balance_open: 1, withdrawal_open: 1 },
      content: '<p>充值即时到账，赠送金额不可提现。</p><p>余额可在全城合作商家使用。</p>',
    }
    shop.onPaid.push(({ user_id, points_money, lines: [line] }) => {
      const buyer = shop.users.find((one) => one.user_id === user_id)
      if (buyer) spendPoints(shop, buyer, cents(points_money), line.goods_name)
    })
  },
  history(shop) {
    const [{ user_id }] = shop.users
    ledger(shop).push(...pastOf(user_id, 'points', POINTS, 54), ...pastOf(user_id, 'balance', BALANCE, 24))
  },
} satisfies Theme
