import { expect, test } from 'vitest'
import { faceValue, rechargeFault, returnRoute, TYPED } from './recharge'

test.each([
  [0, 0, '充值金额需大于0.01'],
  [0, 100, ''],
  [TYPED, 0, '请输入充值金额'],
  [TYPED, '', '充值金额需大于0.01'],
  [TYPED, '0.01', '充值金额需大于0.01'],
  [TYPED, '0.02', ''],
  [TYPED, '1.2.3', '充值金额需大于0.01'],
])('plan %s with the amount %j says "%s"', (chosen, amount, fault) => {
  expect(rechargeFault(chosen, amount)).toBe(fault)
})

test('what a plan brings is counted in whole cents', () => {
  expect(faceValue({ balance: '19.9', money: '0.2' })).toBe(20.1)
})

test.each([
  [
    {
      type: '1',
      url: 'pages/subPages/flow/checkout',
      order_type: '1',
      goods_id: '4',
      goods_num: '',
      id: '9',
    },
    'pages/subPages/flow/checkout?order_type=1&goods_id=4&goods_num=',
  ],
  [{ url: 'pages/subPages/member/active/vip_detail' }, 'pages/subPages/member/active/vip_detail'],
  [{ url: 'api/user.order/cancel', goods_id: '4' }, ''],
])('a recharge with %j leads back to "%s"', (query, route) => {
  expect(returnRoute(query)).toBe(route)
})
