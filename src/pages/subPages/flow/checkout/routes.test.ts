import { expect, test } from 'vitest'
import { readPurchase } from '@/components/purchase/checkoutRoute'
import { paidRoute } from './routes'

test.each<[object, string, number?]>([
  [{ goods_id: '4' }, 'pages/subPages/flow/success?goods_id=4&order_id=9&pay_price=5.00'],
  [
    { goods_id: '4', is_reservation: '1', isPreShopping: '0' },
    'pages/subPages/flow/success?goods_id=4&order_id=9&pay_price=5.00',
  ],
  [{ goods_id: '4', order_type: '2' }, 'pages/subPages/groups/index/index?order_id=9'],
  [{ isCart: '1', cgp: '1' }, 'pages/subPages/flow/success?order_id=9&pay_price=5.00&cgp=1', 2],
  [{ isCart: '1' }, 'pages/subPages/flow/success?order_id=9&pay_price=5.00'],
  [{ isCart: '1' }, 'pages/subPages/flow/success?order_id=9&pay_price=5.00&is_several=1', 2],
  [
    { goods_id: '4', order_type: '2', free_id: '8' },
    'pages/subPages/myfreeBill/miandiansuccess?goods_id=4&free_id=8&order_id=9',
  ],
])('a paid order of %j leads on', (query, url, merchants = 1) => {
  expect(paidRoute(readPurchase(query as Record<string, string>), 9, '5.00', merchants)).toBe(url)
})
