import { expect, test } from 'vitest'
import type { OrderGoods } from '../api'
import { countRefusal, isAtLimit, type Purchase } from './limits'

const single = { spec_type: 10, sku: [{ spec_sku_id: '', stock_num: '9' }] } as OrderGoods
const several = {
  spec_type: 20,
  sku: [
    { spec_sku_id: '11', stock_num: 9, limit_buy: 20, limit_num: 5 },
    { spec_sku_id: '12', stock_num: 3, limit_buy: 10, limit_num: 1 },
  ],
} as OrderGoods

const purchase = (given: Partial<Purchase> = {}): Purchase => ({
  count: 1,
  orderType: '1',
  skuId: '',
  goods: single,
  isTiered: false,
  ...given,
})

test.each<[string, Partial<Purchase>, boolean]>([
  ['an ordinary purchase', {}, false],
  ['a flash sale', { orderType: '3' }, false],
  ['a group', { orderType: '2' }, true],
  ['tiered prices', { isTiered: true }, true],
  ['all that is in stock', { count: 9 }, true],
  ['the limit of the day', { count: 2, dailyLimit: '2' }, true],
  ['a day without limit', { count: 2, dailyLimit: 0 }, false],
  [
    'limited goods, all that one may buy',
    { count: 10 - 2, goods: { ...single, limit_buy: 10 }, maxBuy: '8' },
    true,
  ],
  ['limited goods without a number', { count: 5, goods: { ...single, limit_buy: 10 } }, false],
  ['a variant that is gone', { goods: several, skuId: '99' }, true],
  [
    'a single record in place of a list',
    { goods: { ...single, sku: { spec_sku_id: '', goods_price: 1, stock_num: 2 } } },
    false,
  ],
])('%s: at its limit %s', (_, given, isFull) => {
  expect(isAtLimit(purchase(given))).toBe(isFull)
})

test.each<[number, Partial<Purchase>, boolean, string]>([
  [0, {}, false, '数量不能小于1'],
  [NaN, {}, false, '数量不能小于1'],
  [4, { goods: several, skuId: '11' }, false, ''],
  [6, { goods: several, skuId: '11' }, false, '该规格最大购买数量为5'],
  [4, { goods: several, skuId: '12', maxBuy: 10 }, false, '最大购买数量为3'],
  [7, { goods: { ...single, limit_buy: 10, limit_num: 6 } }, false, '该规格最大购买数量为6'],
  [
    7,
    { goods: { ...single, limit_buy: 10, limit_num: 6, hide_info: ['limitBuy'] }, maxBuy: 5 },
    false,
    '每人限购5件',
  ],
  [7, { maxBuy: 5 }, true, ''],
  [10, {}, false, '最大购买数量为9'],
])('typing %s into %j is answered', (count, given, hasCards, refusal) => {
  expect(countRefusal(count, purchase(given), hasCards)).toBe(refusal)
})
