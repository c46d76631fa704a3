import { expect, test } from 'vitest'
import type { ParkingOrder } from '@/components/parking/api'
import { factLines, priceLines } from './lines'

const words = { currency: '¥', points: '积分', coupon: '优惠券', balance: '余额' }

test.each<[ParkingOrder, string[]]>([
  [{ pay_price: '10.00' }, []],
  [{ coupon_price: '0.00', total_price: '10.00', pay_price: '9.00' }, ['停车费用:¥10.00']],
  [{ coupon_price: '2.00', pay_price: '9.00' }, ['停车费用:¥9.00', '优惠券抵扣:-¥2.00']],
  [{ coupon_price: '2.00', parking_fee: { total_price: 18 } }, ['停车费用:¥18', '优惠券抵扣:-¥2.00']],
  [{ coupon_price: '0.00', integral_rebate_money: '1.50' }, ['停车费用:¥0', '积分抵扣:-¥1.50']],
])('%o costs %o', (order, lines) => {
  expect(priceLines(order, words).map(({ label, value }) => label + value)).toEqual(lines)
})

test('an order with holes leaves out what is not known', () => {
  const order = {
    order_no: 'P1',
    store: { name: '湖滨店' },
    give_integral: '0.00',
    begin_time: 0,
    pay_type: 'vip',
  }
  expect(factLines(order, words).map(({ label, value }) => label + value)).toEqual([
    '订单编号:P1',
    '车牌号:',
    '停车场:湖滨店',
    '下单时间:',
    '支付方式:余额',
  ])
})
