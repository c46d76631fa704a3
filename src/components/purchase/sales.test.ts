import { expect, test } from 'vitest'
import { goodsPurchase, ORDER_TYPES } from './checkoutRoute'
import { savingsAt, savingsWith } from './sales'

const { group, flashSale, bargain, freeBill } = ORDER_TYPES

test.each([
  [
    'as usual',
    { spike_id: -1, group_id: '0', free_id: '' },
    {},
    ['memberPrice', 'coupons', 'points', 'cart'],
  ],
  ['in a flash sale', { spike_id: 5 }, { orderType: flashSale, flashSaleId: 5 }, ['points']],
  ['by a group', { group_id: '6' }, { orderType: group, groupId: 6 }, ['points']],
  ['after a bargain', { bargain_id: 7 }, { orderType: bargain, groupId: 7 }, ['points']],
  ['for a free bill', { free_id: 8 }, { orderType: freeBill, freeBillId: 8 }, ['coupons', 'points']],
  ['in packages', { is_meal: 1 }, {}, ['memberPrice']],
  ['in packages by a group', { is_meal: '1', group_id: 6 }, { orderType: group, groupId: 6 }, []],
])('goods that are sold %s promise what the checkout gives', (_, goods, terms, savings) => {
  const namesOf = (all: object) => Object.entries(all).flatMap(([name, goes]) => (goes ? name : []))
  expect(namesOf(savingsWith(goods))).toEqual(savings)
  expect(namesOf(savingsAt(goodsPurchase({ goods_id: 1, ...goods }, terms)))).toEqual(savings)
})
