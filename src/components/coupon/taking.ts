import { reactive } from 'vue'
import type { CouponCard } from './card'
import type { CouponRecord } from './terms'
import { app } from '@/common/app'
import type { Shown } from '@/common/matters'
import { loggedIn } from '@/common/person'
import type { Numeric, UserInfo } from '@/common/records'
import type { SendOptions } from '@/common/requests'
import { Submission } from '@/common/submission'
import { isEmptyMobile } from '@/common/util'
import { isMissing, isSame, toNumber } from '@/common/values'
import { showToast } from '@/platform/dialogs'
import { takeCoupon, type CouponDetail, type TakenCoupon } from './api'
import { couponExchange, pointsQuestion } from './matters'

/** For a coupon that needs a bound number; whoever is logged out may have one. */
export const askForMobile = () => (loggedIn() === 'no' ? app.doLogin() : showToast('请先绑定手机号'))

/** What the tile of an offered coupon needs besides its `CouponCard`. */
export const offerOf = (coupon: CouponRecord, user: UserInfo) => ({
  record: coupon,
  /** What it costs in points. */
  integral: toNumber(coupon.integral),
  /** The user has to bind a phone number first. */
  bindMobileVisible: isSame(coupon.is_mandatory_phone, 1) && isEmptyMobile(user.mobile),
})

/** A coupon as a page offers it. */
export type OfferedCoupon = CouponCard & ReturnType<typeof offerOf>

type Listener = (id: Numeric) => void
const listeners = new Set<Listener>()

/** For pages below the one where a coupon is taken: they hear its id. */
export const onCouponTaken = (listener: Listener) => {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** Of a coupon that is offered for a limited time. */
interface LimitedOffer {
  type?: Numeric
  /** What it costs there. */
  read: (options: SendOptions) => Promise<CouponDetail>
}

/** Takes coupons for a page, one at a time. `alwaysAsks`: before free ones too. */
export class CouponTaker {
  private taking = new Submission()
  /** By its id, what the back end said of each coupon when it was taken. */
  private taken = new Map<string, TakenCoupon>()

  constructor(private alwaysAsks = false) {}

  /** A record that was asked for before its coupon was taken does not offer it again. */
  marked<Coupon extends CouponRecord>(coupon: Coupon): Coupon {
    const taken = this.taken.get(String(coupon.coupon_id))
    if (!taken) return coupon
    const { coupon_price = coupon.coupon_price } = taken
    return { ...coupon, is_receive: false, coupon_price }
  }

  /** Call it before records are asked for, and what it gives once they are here: they tell what was taken before. */
  beforeAsking() {
    const known = [...this.taken.keys()]
    return () => known.forEach((id) => this.taken.delete(id))
  }

  /** `list` offers it. */
  async take(coupon: CouponRecord, list: Pick<Shown, 'askedAt'>, { type, read }: Partial<LimitedOffer> = {}) {
    const { coupon_id: id } = coupon
    if (!id) return
    const isKnown = !isMissing(coupon.integral)
    const exchange = couponExchange(coupon, list.askedAt, (held) => this.mark(id, held), read)
    const request = async () => {
      const { data } = await takeCoupon(id, { route: 'user.Coupon/receive', type })
      this.mark(id, data)
    }
    await this.taking.send(request, {
      ...exchange,
      question: this.alwaysAsks && isKnown ? pointsQuestion(toNumber(coupon.integral)) : exchange.question,
      wait: '请稍候',
      then: () => showToast('领取成功'),
    })
  }

  private mark(id: Numeric, taken: TakenCoupon | null) {
    this.taken.set(String(id), taken ?? {})
    listeners.forEach((listener) => listener(id))
  }
}

export const couponTaker = ({ alwaysAsks = false } = {}) =>
  reactive(new CouponTaker(alwaysAsks)) as CouponTaker
