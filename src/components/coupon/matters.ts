import { app } from '@/common/app'
import type { AskingBasis } from '@/common/basis'
import { isHeld, termMembers, type CouponRecord } from './terms'
import { LoadedRecord } from '@/common/loadedRecord'
import { outcomeOf } from '@/common/lostConnection'
import type { Matter } from '@/common/matters'
import type { SendOptions } from '@/common/requests'
import { isMissing, toNumber } from '@/common/values'
import { takingName, fetchCoupon, type CouponDetail } from './api'

export const pointsQuestion = (points: number) => `您是否要花费${points}积分进行兑换`

/** A coupon that costs points shows its price in place of the word 领取. */
export const buttonText = (text: string, points?: unknown) =>
  toNumber(points) > 0 && text.includes('领取') ? `${toNumber(points)}积分` : text

/** The members that people decide by: the price in points, and what the coupon is worth. Some lists lack them. */
const factsOf = (coupon: CouponRecord): ('integral' | ReturnType<typeof termMembers>[number])[] => {
  if (isMissing(coupon.integral)) return []
  if (toNumber(coupon.integral) <= 0) return ['integral']
  return ['integral', ...termMembers(coupon).filter((name) => !isMissing(coupon[name]))]
}

interface Exchange {
  question?: string
  matter: Matter
  basis: AskingBasis
}

/**
 * What `submission()` needs to know of a coupon that is taken. The request doesn't name its price, so its record is
 * read right before. `coupon` is the record that the page shows, asked for at `askedAt`; what has changed is written
 * into it. `onHeld` runs when the person turns out to have the coupon. `read`: for a price that its details don't tell.
 */
export const couponExchange = (
  coupon: CouponRecord,
  askedAt: number,
  onHeld?: (held: CouponDetail) => unknown,
  read: (options: SendOptions) => Promise<CouponDetail | null> = (options) =>
    fetchCoupon(coupon.coupon_id ?? '', options),
): Exchange => {
  const id = coupon.coupon_id ?? ''
  const points = toNumber(coupon.integral)
  let terms = factsOf(coupon)
  const follow = (now: CouponDetail) => {
    for (const name of ['integral', ...terms] as const)
      if (!isMissing(now[name]) && toNumber(now[name]) !== toNumber(coupon[name]))
        Object.assign(coupon, { [name]: now[name] })
    if (isHeld(now)) onHeld?.(now)
    return now
  }
  /** If the list didn't name the price, the person is asked about it once the coupon's own record has come. */
  const question = () => {
    if (terms.length) return ''
    terms = factsOf(coupon)
    return toNumber(coupon.integral) > 0 ? pointsQuestion(toNumber(coupon.integral)) : ''
  }
  const isFree = () => toNumber(coupon.integral) <= 0
  /** The back end may keep the details of a free coupon to itself: it can be taken all the same. */
  const readNow = async () => {
    const now = await read({ isSilent: isFree }).catch((failure) => {
      if (!isFree() || outcomeOf(failure) === 'unknown') throw failure
      return null
    })
    return now ? follow(now) : isFree() ? {} : null
  }
  const record = new LoadedRecord<CouponDetail>(true)
  record.use(readNow)
  record.askedAt = askedAt
  return {
    question: points > 0 ? pointsQuestion(points) : undefined,
    matter: {
      name: takingName(id),
      guess: `优惠券可能已经${points > 0 ? '兑换' : '领取'}成功`,
      record,
      isOver: () => isHeld(record.value),
      isCostly: points > 0,
      look: () => app.navigationTo({ url: 'pages/subPages/couponCenter/myList' }),
    },
    basis: { record, facts: () => terms.map((name) => toNumber(coupon[name])), question },
  }
}
