import { expect, test } from 'vitest'
import type { Quote } from './api'
import { isCouponIdle } from './savings'

test.each<[string, Quote, Quote, boolean]>([
  ['takes nothing off', { payment_amount: 30 }, { payment_amount: '30.00' }, true],
  ['takes something off', { payment_amount: '25.50' }, { payment_amount: '30.00' }, false],
  ['stands in the way of a better price', { payment_amount: '30.00' }, { payment_amount: 28 }, true],
  ['can not be compared', { payment_amount: 0 }, {}, false],
])('a coupon that %s', (_, quote, without, isIdle) => {
  expect(isCouponIdle(quote, without)).toBe(isIdle)
})
