import { expect, test } from 'vitest'
import { returnRoute } from './rechargeTrip'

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
