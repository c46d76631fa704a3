/*
 * Sells phone credit at two speeds, from the price list to the stored order. The price shown and
 * the price charged both come from quote, so they follow the same rules for the offer, the member
 * price and the coupon. Amounts are reckoned in cents and turned into text for the answers. Paying
 * hands payFor a function that marks the order as paid and rewards the sellers, and the order
 * enters the shop's list once payFor has returned. The history and the totals read that same list,
 * narrowed to the caller.
 */
import { DAY, HOUR, now } from '../clock.ts'
import { payFor } from '../payments.ts'
import { picture } from '../pictures.ts'
import { cents, money } from '../prices.ts'
import { couponsOf, cutOf, findCoupon, takes } from '../records/coupons.ts'
import { rewardSellers } from '../records/dealers.ts'
import { findListing } from '../records/goods.ts'
import { needMobile } from '../records/user.ts'
import { createTopUp, sumsOf, topUps, toTopUpRow } from '../records/topUps.ts'
import { needUser, once, pageOf, Refusal, themeMemory, type Call, type Theme } from '../theme.ts'

const CHANNEL = 'shiguang'

/**
 * One amount on offer. Leaving out vip_price also switches vip_is_open off, so quote then grants
 * members nothing.
 */
const face = (value: number, price: string, vip_price = '', is_open = 1) => ({
  value,
  price,
  vip_price,
  is_open,
  vip_is_open: vip_price ? 1 : 0,
})

/** What is on offer, by speed; a test takes some of it off sale. */
export const offers = themeMemory(() => ({
  fast: [
    face(10, '10.00', '', 0),
    face(30, '29.88', '29.70'),
    face(50, '49.80', '49.50'),
    face(100, '99.60', '99.00'),
    face(200, '199.20', '198.00'),
    face(300, '298.80'),
    face(500, '498.00'),
  ],
  slow: [face(50, '47.50', '47.00'), face(100, '95.00', '94.00'), face(200, '190.00', '188.00')],
}))

/** Slow credit as the shop sells it among its goods. */
const TOP_UP = 19

/** Half a percent, in cents. */
const commissionOn = (paid: number) => Math.round(paid * 0.005)

/**
 * Keys are the recharge_type of a request. Any other type finds no speed, and quote refuses it.
 */
const SPEEDS = { 1: 'fast', 2: 'slow' } as const

/**
 * Looks the caller up in the shop's users and reads membership there, not from the user that came
 * with the call.
 */
const isMember = ({ shop, user }: Call) =>
  shop.users.some(({ user_id: id, is_member: member }) => id === user?.user_id && member)

/** Slow credit is cheap already, and takes no percentages. */
const usable = ({ shop, user, params }: Call, price: string) =>
  couponsOf(shop, user)
    .filter(({ bonus_id: envelope, coupon_type: type }) => !envelope && type !== 30)
    .filter(({ coupon_type: type }) => type !== 20 || params.recharge_type !== '2')
    .filter((coupon) => takes(coupon, cents(price)))

/** In cents. */
const quote = (call: Call) => {
  // Every part of the request is checked again here, as the price list on the caller's screen may
  // be out of date.
  const { amount = '', recharge_type, coupon_id, recharge_app } = call.params
  const speed = SPEEDS[Number(recharge_type) as keyof typeof SPEEDS]
  // Amounts are compared as text, so 100 matches the value 100 but 100.0 doesn't.
  const item = speed && offers(call.shop)[speed].find(({ value }) => String(value) === amount)
  if (!item?.is_open || recharge_app !== CHANNEL) throw new Refusal('该面额已下架，请重新选择')
  // Whether a coupon applies is judged by the face value, while its cut is worked out from the
  // selling price.
  const coupon = findCoupon(usable(call, amount), coupon_id)
  if (coupon_id && !coupon) throw new Refusal('优惠券不可用，请重新选择')
  const price = cents(item.price)
  // Fast credit of 100 costs 9960 cents and 9900 for members, so the member saving is 60.
  const member = isMember(call) && item.vip_is_open ? price - cents(item.vip_price) : 0
  // At least one cent stays to be paid. With a price of 9960 and a member saving of 60, a coupon
  // can take off 9899 at most.
  const off = Math.min(price - member - 1, cutOf(coupon, price))
  return { total: price - member - off, member, off, coupon }
}

/** Credit for mobile phones, at once or within three days. */
export default {
  routes: {
    'phoneBill.Index/index': ({ shop }) => ({
      slide_image: [
        picture('📱🎉', { width: 750, height: 300, tone: 14, text: '话费充值 95 折起', banner: true }),
        picture('👑', { width: 750, height: 300, tone: 265, text: '会员充值更优惠', banner: true }),
      ],
      notice_tip: '月末充值人数较多，快充可能延迟 10 分钟到账；慢充 72 小时内到账，请勿重复充值。',
      recharge_type: '[1,2]',
      face_values: offers(shop),
      fast_tip:
        '<p>1. 快充一般 <b>10 分钟</b>内到账，月初月末可能延迟。</p><p>2. 支持移动、联通、电信，暂不支持虚拟运营商。</p><p>3. 充值后不能撤销，请仔细核对号码。</p>',
      slow_tip:
        '<p>1. 慢充 <b>72 小时</b>内分批到账，期间请勿在其他渠道充值。</p><p>2. 欠费停机的号码请选择快充。</p><p>3. 慢充不能使用折扣券。</p>',
      recharge_app: CHANNEL,
      is_poster: 1,
      share_title: '充话费，95 折起',
      share_describe: '快充 10 分钟到账',
      share_image: picture('📱', { tone: 14 }),
    }),
    /** This area has another name for their ids. */
    'phoneBill.Index/canUseCoupon': (call) =>
      usable(call, call.params.pay_price).map((coupon) => ({ ...coupon, coupon_id: coupon.user_coupon_id })),
    'phoneBill.Index/calculationPayPrice': (call) => {
      // The commission comes from the final total: 9960 cents give 49.8, rounded to 50.
      const { total, member, off } = quote(call)
      return {
        pay_price: money(total),
        vip_coupon_money: money(member),
        coupon_price: money(off),
        is_show_dealer: Boolean(call.user?.dealer_user),
        dealer_money: money(commissionOn(total)),
      }
    },
    'phoneBill.Index/payBill': once((call) => {
      const { shop, params } = call
      const user = needUser(call)
      const { user_id } = user
      needMobile(params.mobile)
      // The total is worked out anew and nothing is taken from a price in the request. A refusal
      // here leaves no order behind.
      const { total, coupon } = quote(call)
      const order = createTopUp({
        user_id,
        mobile: params.mobile,
        amount: params.amount,
        type: Number(params.recharge_type),
        paid: total,
        pay_status: 10,
      })
      // Passed to payFor instead of being called here, so until it runs the order keeps status 10
      // and no seller is rewarded. It changes the very object that goes into the list below.
      const deliver = () => {
        order.pay_status = 20
        order.at = now()
        const { goods } = findListing(call, TOP_UP)
        rewardSellers(shop, user, params.referee_id, [
          {
            title: `话费充值 ${params.amount} 元`,
            goods,
            count: 1,
            paid: total,
            earned: commissionOn(total),
          },
        ])
      }
      const answer = payFor(call, total, `话费充值 ${params.amount} 元`, deliver, { coupon })
      // Comes after payFor, so that an error there leaves no entry. New orders go to the front.
      topUps(shop).unshift(order)
      return answer
    }),
    'phoneBill.Index/data': (call) => {
      const { user_id } = needUser(call)
      return sumsOf(topUps(call.shop).filter((order) => order.user_id === user_id))
    },
    'phoneBill.Index/orderLists': (call) => {
      const { user_id } = needUser(call)
      const rows = topUps(call.shop).filter((order) => order.user_id === user_id)
      return pageOf(rows.map(toTopUpRow), { ...call.params, listRow: call.params.list_rows })
    },
  },
  history(shop) {
    const [{ user_id }] = shop.users
    const kinds = [
      { amount: '100', paid: 9960, at: now() - 20 },
      { amount: '50', type: 2, paid: 4750, at: now() - 5 * HOUR },
      { amount: '200', paid: 19_920, pay_status: 10 },
      { amount: '50', mobile: '13900000002', failed: true, pay_status: 30 },
    ]
    // Twenty-three older orders, 17 days apart: 4, 21, 38 and so on up to 378 days ago.
    const older = Array.from({ length: 23 }, (_, place) => ({ at: now() - (place * 17 + 4) * DAY }))
    // The kind is spread last, so its own time replaces the default. The third and fourth have
    // none and become two and three days old.
    topUps(shop).push(
      ...kinds.map((kind, place) => createTopUp({ user_id, at: now() - place * DAY, ...kind })),
      ...older.map((kind) => createTopUp({ user_id, ...kind })),
    )
  },
} satisfies Theme
