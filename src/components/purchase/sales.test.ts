import { expect, test } from 'vitest'
import { goodsPurchase } from './checkoutRoute'
import { savingsAt, savingsWith } from './sales'

const ALL = ['memberPrice', 'coupons', 'points', 'cart']

const namesOf = (all: object) => Object.entries(all).flatMap(([name, goes]) => (goes ? name : []))
const given = (goods: object, terms: object) =>
  namesOf(savingsAt(goodsPurchase({ goods_id: 1, ...goods }, terms)))

test.each([
  ['as usual', { spike_id: -1, free_id: '', sale_type: 0 }, {}, ALL],
  ['in a flash sale', { spike_id: 5 }, { orderType: 'flashSale', flashSaleId: 5 }, ['points']],
  ['in a flash sale, by a list', { sale_type: '1' }, { orderType: 'flashSale', flashSaleId: 5 }, ['points']],
  ['for a free bill', { free_id: 8 }, { orderType: 'freeBill', freeBillId: 8 }, ['coupons', 'points']],
  ['in packages', { is_meal: 1 }, {}, ['memberPrice']],
])('goods that are sold %s promise what the checkout gives', (_, goods, terms, savings) => {
  expect(namesOf(savingsWith(goods))).toEqual(savings)
  expect(given(goods, terms)).toEqual(savings)
})

test.each([
  [
    { group_id: 6, sale_type: 2 },
    { orderType: 'group', groupId: 6 },
  ],
  [
    { bargain_id: 7, sale_type: 4 },
    { orderType: 'bargain', groupId: 7 },
  ],
])('goods with %j promise what the ordinary purchase beside it gives', (goods, terms) => {
  expect(namesOf(savingsWith(goods))).toEqual(ALL)
  expect([given(goods, {}), given(goods, terms)]).toEqual([ALL, ['points']])
})
