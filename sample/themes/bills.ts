/*
 * Prices and takes payments that belong to no order of goods: a bill typed in at a merchant's
 * counter, and a pair of cinema tickets. For the counter, the preview and the payment both go
 * through the same quote, so the customer pays what he was shown for the same input. Paid film
 * orders are remembered per shop, and the order page reads its state from there.
 */
import { MINUTE, now } from '../clock.ts'
import { payFor, typedAmount } from '../payments.ts'
import { pointsToSpend } from '../records/purse.ts'
import { once, Refusal, themeMemory, type Call, type Routes, type Theme } from '../theme.ts'
import { cents, money } from '../prices.ts'
import { couponsOf, cutOf, findCoupon, takes } from '../records/coupons.ts'
import { picture } from '../pictures.ts'

/** Red packets and coupons for the freight or for certain goods are of no use at a counter. */
const usable = ({ shop, user }: Call) =>
  couponsOf(shop, user).filter(
    ({ bonus_id: packet, coupon_type: type, forGoods }) => !packet && type !== 30 && !forGoods,
  )

/**
 * Works in cents. With an amount of 10000, of which 2000 allows no discount, open is 8000 and most
 * is at most 400; a coupon that takes off 1000 and 400 in points leave a total of 8600.
 */
const quote = (call: Call) => {
  const { params, user } = call
  const amount = typedAmount(params.amount)
  // Clamped at 0 for when the part without discount is typed larger than the bill.
  const open = Math.max(0, amount - typedAmount(params.no_discount_amount))
  const chosen = findCoupon(usable(call), params.coupon_id)
  // The whole bill counts, also where there is little of it to take something off. Whoever sends a coupon spends it.
  const coupon = chosen && takes(chosen, amount) ? chosen : undefined
  const off = cutOf(coupon, open)
  // Points cover at most 5% of the open part, and a guest has none.
  const most = user ? Math.min(pointsToSpend(user), Math.floor(open * 0.05)) : 0
  // Points take no more than the coupon has left: with open 8000 and off 7900, 400 shrinks to 100.
  const points = params.use_integral === '1' ? Math.min(most, open - off) : 0
  return { amount, total: amount - off - points, most, points, coupon }
}

/** Bills without an order of the shop: paid at a merchant's counter, or for cinema tickets. */
export const memory = themeMemory(() => ({ paidFilms: new Set<string>(), chosen: now() - MINUTE }))

const FILM_PRICE = '79.80'

const merchantOf = ({ shop }: Call, wanted: string) => {
  const business = shop.businesses.find(({ id }) => String(id) === wanted)
  if (!business) throw new Refusal('商家不存在')
  return business
}

const routes: Routes = {
  'payonline.PayOnline/payInfo': (call) => {
    const business = merchantOf(call, call.params.id)
    return {
      business_logo: business.logo,
      business_name: business.name,
      business_id: business.id,
      coupon: usable(call).map((coupon) => ({ ...coupon, coupon_id: coupon.user_coupon_id })),
      is_mandatory_phone: 1,
      explain: '<p>请向店员确认金额后再支付。</p><p>优惠券和积分可以同时使用，酒水不参加优惠。</p>',
    }
  },
  'payonline.PayOnline/calculatedAmount': (call) => {
    merchantOf(call, call.params.business_id)
    // most is reported whether or not points are used, while total drops by them only when
    // use_integral is '1'.
    const { total, most } = quote(call)
    return { payment_amount: money(total), integral_deduct: money(most), vip_deduct: '0.00' }
  },
  'payonline.PayOnline/pay': once((call) => {
    const { amount, total, points, coupon } = quote(call)
    // Tests the amount and not the total, so a bill that discounts bring down to 0 is still let
    // through.
    if (!amount) throw new Refusal('请输入支付金额')
    // Looked up before payFor, so that an unknown merchant is refused before any payment begins.
    const { id: bus_id } = merchantOf(call, call.params.business_id)
    return payFor(call, total, '到店买单', () => undefined, { bus_id, coupon, points_money: money(points) })
  }),
  'movie.Movie/movieOrderDetails': ({ shop, params, user }) => ({
    order_number: params.order_number,
    pay_state: memory(shop).paidFilms.has(params.order_number) ? 1 : 0,
    cinema_name: '湖滨光影城',
    cinema_addres: '上城区延安路 245 号 5 楼',
    film_name: '山河故人',
    film_img: picture('🎞️', { width: 320, height: 440, tone: 260 }),
    show_version_type: '国语 2D',
    hall_name: '3 号激光厅',
    seat_data: [
      { seat_id: 1, position_seat: '6排7座' },
      { seat_id: 2, position_seat: '6排8座' },
    ],
    final_price: FILM_PRICE,
    ticket_num: 2,
    phone: user?.mobile.replace(/^(...)..../, '$1****') ?? '',
    created_at: memory(shop).chosen,
    time1: '今天 19:30',
    time2: '座位',
  }),
  'movie.Movie/payMovieOrder': once((call) => {
    const { paidFilms } = memory(call.shop)
    const { order_number: film } = call.params
    if (paidFilms.has(film)) throw new Refusal('订单已支付，请勿重复支付')
    return payFor(call, cents(FILM_PRICE), '电影票：山河故人', () => {
      // Asked again when the payment is carried out, since another payment for the same film order
      // may have gone through after the first check.
      if (paidFilms.has(film)) throw new Refusal('订单已支付，请勿重复支付')
      paidFilms.add(film)
    })
  }),
}

export default { routes } satisfies Theme
