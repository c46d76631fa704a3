import { expect, test } from 'vitest'
import type { Quote } from './api'
import { isCouponIdle } from './savings'

test.each<[string, Quote, Quote, boolean, boolean]>([
  ['takes nothing off', { payment_amount: 30 }, { payment_amount: '30.00' }, false, true],
  ['takes something off', { payment_amount: '25.50' }, { payment_amount: '30.00' }, false, false],
  ['stands in the way of a better price', { payment_amount: '30.00' }, { payment_amount: 28 }, false, true],
  [
    'saves points alone',
    { payment_amount: 0, integral_deduct: 15 },
    { payment_amount: 0, integral_deduct: 30 },
    true,
    false,
  ],
  ['can not be compared', { payment_amount: 0 }, {}, false, false],
])('a coupon that %s', (_, quote, without, usesPoints, isIdle) => {
  expect(isCouponIdle(quote, without, usesPoints)).toBe(isIdle)
})
