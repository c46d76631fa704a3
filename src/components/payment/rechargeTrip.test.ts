import { expect, test } from 'vitest'
import { readPurchase } from '@/components/purchase/checkoutRoute'
import { parseRoute } from '@/platform/routes'
import { rechargeRoute, returnRoute } from './rechargeTrip'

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

test('the way to a recharge names only a purchase that its keys describe', () => {
  const link = (query: Record<string, string>) => rechargeRoute(readPurchase(query))
  expect(link({ goods_id: '4', order_type: '1' })).toContain(
    '?type=1&url=pages/subPages/flow/checkout&order_type=1&goods_id=4&goods_num=&',
  )
  // After a reload nothing else says that only a courier brings it.
  const cake = { goods_id: '138', order_type: '1', run_errands: '1', bus_id: '2' }
  expect(returnRoute(parseRoute(link(cake)).options)).toMatch(/run_errands=1&bus_id=2/)
  const others: Record<string, string>[] = [
    { isCart: '1' },
    { groups_group_id: '3' },
    { is_reservation: '1', isPreShopping: '1' },
  ]
  for (const query of others) expect(link(query)).toBe('pages/subPages/balance/recharge')
})
