import { expect, test } from 'vitest'
import { KINDS } from '@/components/goods/kinds'
import { parseRoute } from '@/platform/routes'
import { cartPurchase, checkoutRoute, goodsPurchase, readPurchase, type Purchase } from './checkoutRoute'

const goods = { goods_id: '5', bus_id: '2', transport_type: 20, isexpress: '1', iszt: 1, run_errands: 0 }
const rows = ['5_11_21', '6_']
const place = { storeId: '301', tableId: '12' }

test.each<[string, Purchase, string]>([
  [
    'a goods item',
    goodsPurchase(goods, { count: 2, skuId: '11_21', membership: 'member_goods' }),
    'order_type=1&goods_id=5&goods_num=2&goods_sku_id=11_21&transport_type=20&bus_id=2&is_express=1&is_zt=1&goods_type=member_goods',
  ],
  [
    'packages with an appointment each',
    goodsPurchase({
      goods_id: '5',
      is_meal: 1,
      meal_together_buy: '2',
      is_reservation: 1,
      is_pre_shopping: 1,
    }),
    'order_type=1&goods_id=5&isPreShopping=1&is_reservation=1&is_meal=1&meal_together_buy=2',
  ],
  [
    'a room, in a hotel with a name of its own',
    goodsPurchase(
      { ...goods, transport_type: 80 },
      { isStay: true, startCount: 3, store: { id: '7', name: 'A&B 100%' } },
    ),
    'order_type=1&goods_id=5&transport_type=80&bus_id=2&is_express=1&is_zt=1&is_reservation_many=1&order_total_num=3&storeId=7&storeBus=A%26B 100%25',
  ],
  [
    'a cart',
    cartPurchase({ kind: KINDS.inStore, rows, hasPickUp: true }),
    'transport_type=10&cart_indexes=["5_11_21","6_"]&isCart=1&is_zt=1&order_type=1',
  ],
  [
    'a table',
    cartPurchase({ kind: KINDS.restaurant, rows: ['31', '32'], place: { ...place, type: 'store_scan' } }),
    'transport_type=100&cart_indexes=31,32&isCart=1&order_type=1&store_id=301&matter_id=12&cart_type=store_scan',
  ],
])('the checkout reads what it was opened for: %s', (_, purchase, query) => {
  const route = checkoutRoute(purchase)
  expect(route).toBe(`pages/subPages/flow/checkout?${query}`)
  expect(readPurchase(parseRoute(route).options)).toEqual(purchase)
})

test('an old link says less, and leaves keys empty', () => {
  const query = { goods_id: '5', goods_num: '', group_id: '', is_meal: '2', is_reservation: '0', cgp: '' }
  expect(readPurchase(query)).toEqual({ ...goodsPurchase({ goods_id: '5' }), orderType: undefined })
})

test('the checkout hands on the number of an order type that is newer than this app', () => {
  const route = checkoutRoute(readPurchase({ goods_id: '5', order_type: '12' }))
  expect(parseRoute(route).options.order_type).toBe('12')
})
