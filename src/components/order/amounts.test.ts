import { expect, test } from 'vitest'
import { amountLines } from './amounts'
import type { Order } from './api'

const WORDS = { currency: '¥', points: '积分', coupon: '优惠券' }

test.each<[Partial<Order>, string[]]>([
  [
    { total_price: '59.00', coupon_price: '0.00', update_price: { symbol: '-', value: '0.00' } },
    ['商品金额:¥59.00'],
  ],
  [
    { total_price: 100, coupon_price: '15', express_type: 6, packing_fee: '1.00', express_price: 5 },
    ['商品金额:¥100', '优惠券抵扣:-¥15', '包装费用:+¥1.00', '配送费用:+¥5'],
  ],
  [
    {
      total_price: 100,
      yqd_template: '138',
      update_price: { symbol: '-', value: '2.00' },
      commander_discount: 3,
    },
    ['充值账号:138', '商品金额:¥100', '后台改价:-¥2.00'],
  ],
])('amounts of %j', (given, lines) => {
  const shown = amountLines({ order_id: 1, goods: [], ...given }, WORDS)
  expect(shown.map(({ label, value }) => label + value)).toEqual(lines)
})
