/*
 * Checks that a decision to take a coupon holds only while the facts it rests on do.
 * couponExchange gives a basis whose record reads the coupon anew through the mocked fetchCoupon,
 * writes changes into the shown coupon and yields its facts as numbers. The first table compares
 * those facts before and after a refresh; the other tests let Decision run the whole course, with
 * failing reads and with a price that has to be asked about.
 */
import { expect, it, vi } from 'vitest'
import { Decision, textOf } from '@/common/basis'
import type { CouponRecord } from './terms'
import { fetchCoupon } from './api'
import { layers } from '@/platform/dialogs'
import { couponExchange } from './matters'

// Only fetchCoupon is replaced; the rest of the module stays real, as matters.ts takes takingName
// from it too.
vi.mock('./api', async (original) => ({ ...(await original<object>()), fetchCoupon: vi.fn() }))

const free = { coupon_id: 1, coupon_type: 10, reduce_price: '15', rule_min_money: '60', integral: 0 }
const dear = { ...free, integral: 200 }

// Facts are compared as numbers, so '15.00' equals '15'. For a free coupon the price is the only
// fact: a fall from 15 to 5 leaves it at [0], while with 200 points [200, 15, 60] becomes [200, 5,
// 60].
it.each<[what: string, shown: CouponRecord, now: CouponRecord, stands: boolean]>([
  ['that is written in another way', dear, { ...dear, integral: '200', reduce_price: '15.00' }, true],
  ['of which its list tells less', { coupon_id: 1, integral: 200 }, dear, true],
  ['of which its record tells less', dear, { coupon_id: 1 }, true],
  ['that is free and gives less now', free, { ...free, reduce_price: '5' }, true],
  ['with a figure that its type does not use', { ...dear, discount: '15' }, { ...dear, discount: '0' }, true],
  ['that costs something now', free, dear, false],
  ['that costs more', dear, { ...dear, integral: 2000 }, false],
  ['that gives less for its points', dear, { ...dear, reduce_price: '5' }, false],
  ['that needs a larger order', dear, { ...dear, rule_min_money: '600' }, false],
])('a coupon %s', async (_, shown, now, stands) => {
  const coupon = { ...shown }
  const { basis } = couponExchange(coupon, 0)
  const before = textOf(basis.facts())
  vi.mocked(fetchCoupon).mockResolvedValue(now)
  await basis.record.refresh()
  expect(textOf(basis.facts()) === before).toBe(stands)
  // The page shows what is new, and nothing else moves.
  expect(coupon).toEqual(stands ? shown : { ...shown, ...now })
})

const refused = () => Promise.reject({ code: 0, msg: '优惠券不存在', data: null })
/**
 * Rejects without any answer, so the outcome is unknown and even a free coupon does not stand,
 * unlike after a refusal.
 */
const lost = () => Promise.reject()
const empty = () => Promise.resolve(null)

it.each<[what: string, shown: CouponRecord, details: () => Promise<null>, stands: boolean]>([
  ['that is free, and whose details are refused', free, refused, true],
  ['without a price, whose details are refused', { coupon_id: 1 }, refused, true],
  ['that is free, and whose details are empty', free, empty, true],
  ['that is free, and whose details are lost', free, lost, false],
  ['that costs points, and whose details are refused', dear, refused, false],
  ['that costs points, and whose details are empty', dear, empty, false],
])('a coupon %s', async (_, shown, details, stands) => {
  vi.mocked(fetchCoupon).mockImplementation(details)
  expect(await new Decision(couponExchange({ ...shown }, 0).basis).stands()).toBe(stands)
  layers.modals.splice(0)
})

it.each([
  [200, true],
  [200, false],
  [0, true],
])(
  'a price of %i points that only the coupon itself names is asked about (answer: %s)',
  async (integral, confirm) => {
    const { basis } = couponExchange({ coupon_id: 1 }, 0)
    vi.mocked(fetchCoupon).mockResolvedValue({ ...free, integral })
    const stands = new Decision(basis).stands()
    // A price of 0 raises no question, so waiting for a modal would time out.
    if (integral) {
      await vi.waitUntil(() => layers.modals.length)
      expect(layers.modals[0].content).toBe('您是否要花费200积分进行兑换')
      layers.modals[0].settle({ confirm, cancel: !confirm })
    }
    expect(await stands).toBe(confirm)
    expect(layers.modals).toEqual([])
  },
)
