import { reactive } from 'vue'
import type { CouponCard, CouponRecord } from '@/common/dataConverter'
import type { Shown } from '@/common/matters'
import type { Numeric, UserInfo } from '@/common/records'
import { Submission } from '@/common/submission'
import { isEmptyMobile } from '@/common/util'
import { isSame, toNumber } from '@/common/values'
import { showToast } from '@/platform/dialogs'
import { takeCoupon } from './api'
import { couponMatter, listedCoupon } from './matters'

/** A coupon as a page offers it. */
export interface OfferedCoupon extends CouponCard {
  /** What it costs in points. */
  integral?: number
  /** The user has to bind a phone number first. */
  bindMobileVisible?: boolean
}

/** What the tiles know besides the coupon itself. */
export const offerOf = (coupon: CouponRecord, user: UserInfo) => ({
  integral: toNumber(coupon.integral),
  bindMobileVisible: isSame(coupon.is_mandatory_phone, 1) && isEmptyMobile(user.mobile),
})

export const buttonText = (text: string, integral = 0) =>
  integral && text.includes('领取') ? `${integral}积分` : text

export const pointsQuestion = (integral: number) => `您是否要花费${integral}积分进行兑换`

interface Choice {
  id?: Numeric
  integral?: number
  /** Of a coupon that is offered for a limited time. */
  type?: Numeric
}

type Listener = (id: Numeric) => void
const listeners = new Set<Listener>()

/** For pages below the one where a coupon is taken: they hear its id. */
export const onCouponTaken = (listener: Listener) => {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** Takes coupons for a page, one at a time. `alwaysAsks`: before free ones too. */
export class CouponTaker {
  private taking = new Submission()
  private taken = new Set<string>()

  constructor(private alwaysAsks = false) {}

  /** A record that was asked for before its coupon was taken does not offer it again. */
  marked<Coupon extends CouponRecord>(coupon: Coupon): Coupon {
    return this.taken.has(String(coupon.coupon_id)) ? { ...coupon, is_receive: false } : coupon
  }

  /** To be called before records are asked for; what it gives, once they are here: they know what was taken before. */
  beforeAsking() {
    const known = [...this.taken]
    return () => known.forEach((id) => this.taken.delete(id))
  }

  /** The second is the list or record that offers it. */
  async take({ id, integral = 0, type }: Choice, { askedAt }: Pick<Shown, 'askedAt'>) {
    if (!id) return
    const record = listedCoupon(id, askedAt, () => this.mark(id))
    const matter = couponMatter(id, record, integral)
    const request = async () => {
      await takeCoupon(id, { route: 'user.Coupon/receive', type })
      this.mark(id)
    }
    await this.taking.send(request, {
      question: this.alwaysAsks || integral > 0 ? pointsQuestion(integral) : undefined,
      wait: '请稍候',
      then: () => showToast('领取成功'),
      matter,
    })
  }

  private mark(id: Numeric) {
    this.taken.add(String(id))
    listeners.forEach((listener) => listener(id))
  }
}

export const couponTaker = ({ alwaysAsks = false } = {}) =>
  reactive(new CouponTaker(alwaysAsks)) as CouponTaker
