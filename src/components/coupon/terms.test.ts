/*
 * Pins down how couponTerms and the texts built on it read raw coupon records, where numbers may
 * come as strings and members may be missing.
 */
import { expect, test } from 'vitest'
import { conditionOf, couponTerms, figureOf, heldFigureOf, lastingText } from './terms'

const random = { coupon_type: '40', min: 1, max: 20, reduce_price: '0.00' }

// The least order counts only with rule 0 or left out: rule '1' drops the 60 of the discount, and
// '0.00' sets no minimum.
test.each([
  [{ coupon_type: 10, reduce_price: '15', rule: 0, rule_min_money: '60' }, '15', '满60减免15元'],
  [{ coupon_type: '30', reduce_price: 6, rule: '', rule_min_money: '0.00' }, 6, '减免6元'],
  [{ coupon_type: '20', discount: '8.5', rule: '1', rule_min_money: '60' }, '8.5折', '打8.5折'],
  [{ coupon_type: 10, reduce_price: 15, rule_min_money: 60 }, 15, '满60减免15元'],
  [random, '1-20', '随机减1-20元'],
])('a coupon %j is worth %s: %s', (coupon, figure, condition) => {
  expect([figureOf(coupon), conditionOf(coupon)]).toEqual([figure, condition])
})

test('a random coupon that somebody holds has come to an amount', () => {
  // A reduce_price of '0.00' is no drawn amount, so the first case falls back to the range.
  expect(
    [{}, { coupon_price: 7 }, { reduce_price: '7.00' }].map((more) => heldFigureOf({ ...random, ...more })),
  ).toEqual(['1-20', 7, '7.00'])
})

// Once stime is set it replaces start_time, and type 20 then drops the last day.
test.each([
  [{ expire_type: '10', start_time: 1, end_time: 2 }, [1, 2], ''],
  [{ expire_type: 10, start_time: 1, end_time: 2, stime: 3, etime: 4 }, [3, 4], ''],
  [{ expire_type: 20, stime: 3, etime: 4 }, [3, undefined], '领取后当日可用'],
  [{ expire_type: 30, expire_day: 7 }, [undefined, undefined], '领取后次日起7天内可用'],
  [{ expire_type: '40', expire_day: '7' }, [undefined, undefined], '领取后当日起7天内可用'],
])('a coupon %j counts for these days', (coupon, days, text) => {
  const terms = couponTerms(coupon)
  expect([[terms.first, terms.last], lastingText(terms)]).toEqual([days, text])
})
