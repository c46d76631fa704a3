import { expect, test } from 'vitest'
import { heldTerm, offeredAmount, offeredTerm, ruleText } from './texts'

test.each([
  [{ coupon_type: 10, rule: '0', rule_min_money: '60.00' }, '满60可使用'],
  [{ coupon_type: 30, rule: 0, rule_min_money: 39, reduce_price: '8.50' }, '满39立减8.5元运费'],
  [
    { coupon_type: '20', rule: 0, rule_min_money: 50, max_price_type: '1', max_price: '30.00' },
    '满50可使用,最多优惠30元',
  ],
  [{ coupon_type: 20, rule: 1 }, '无门槛代金券'],
])('the rule of %o', (coupon, text) => {
  expect(ruleText({ coupon_id: 1, ...coupon }, '代金券')).toBe(text)
})

test('nothing is said of a coupon that has not come', () => {
  expect(ruleText({}, '代金券')).toBe('')
})

test('amounts and terms of each kind; stamps come in seconds and in milliseconds', () => {
  const noon = 1766462400
  expect(offeredAmount({ coupon_type: 40, min: 1, max: 20 })).toBe('1~20')
  expect(offeredTerm({ expire_type: 10, start_time: noon, end_time: noon * 1000 })).toBe(
    '有效期:2025.12.23-2025.12.23',
  )
  expect(offeredTerm({ expire_type: 40, expire_day: 7 })).toBe('领取后当日起7天内可用')
  expect(heldTerm({ expire_type: '20' }, noon, noon + 86_400)).toBe('有效期:2025.12.23')
})
