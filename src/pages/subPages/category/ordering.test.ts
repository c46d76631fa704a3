import { expect, test } from 'vitest'
import { countInCategory } from '@/components/catalogue/ordering'
import type { QuickGoods } from './api'
import { orderingOf } from './ordering'

const goods = {
  goods_id: 1,
  goods_name: '年糕',
  spec_type: 10,
  sale_type: 0,
  transport_type: 20,
  is_shopping_cart: 1,
}

test.each<[string, Partial<QuickGoods>, boolean, string]>([
  ['plain goods', {}, true, 'stepper'],
  ['plain goods while the cart is closed', {}, false, ''],
  ['sold out goods', { has_sale: '1' }, true, '已售罄'],
  ['goods with variants', { spec_type: 20 }, true, ''],
  ['tickets', { transport_type: '60' }, true, ''],
  ['goods of a neighbourhood, which have a cart of their own', { transport_type: 40 }, true, ''],
  ['goods in a flash sale', { sale_type: '1' }, true, '秒杀中'],
  ['goods in some other sale', { sale_type: 4 }, true, '砍价中'],
])('%s', (_, given, isCartOpen, expected) => {
  expect(orderingOf({ ...goods, ...given }, isCartOpen)).toBe(expected)
})

test('goods in two categories count in both', () => {
  const cart = [
    { goods_id: 1, total_num: '2', category: [{ category_id: 7 }] },
    { goods_id: 2, total_num: 3, category: [{ category_id: '7' }, { category_id: 8 }] },
    { goods_id: 3, total_num: 9 },
    { goods_id: 4, total_num: 1, category: ['7', 9] },
  ]
  expect([7, '8', 9].map((id) => countInCategory(cart, id, (row) => row.total_num))).toEqual([6, 3, 1])
})
