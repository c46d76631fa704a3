import { expect, test } from 'vitest'
import type { OrderGoods } from '../api'
import { countRefusal, highestCount, type Purchase } from './limits'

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

const LIMITED = { ...single, limit_buy: 10 }

/** "+" and typing know the same limit, and what is typed above it is told why not. */
test.each<[string, Partial<Purchase>, number, string]>([
  ['all that is in stock', {}, 9, '最大购买数量为9'],
  ['a flash sale', { orderType: '3' }, 9, '最大购买数量为9'],
  ['a group', { orderType: '2' }, 1, '最大购买数量为1'],
  ['tiered prices', { isTiered: true }, 1, '最大购买数量为1'],
  ['the limit of the day', { dailyLimit: '2' }, 2, '最大购买数量为2'],
  ['0 limits nothing', { dailyLimit: 0, maxBuy: 0, goods: LIMITED }, 9, '最大购买数量为9'],
  ['limited goods', { goods: LIMITED, maxBuy: '8' }, 8, '每人限购8件'],
  ['limited goods, paid by cards', { goods: LIMITED, maxBuy: '8', hasCards: true }, 9, '最大购买数量为9'],
  ['a limit that is shown', { goods: { ...LIMITED, limit_num: 6 } }, 6, '该规格最大购买数量为6'],
  [
    'a limit that is not',
    { goods: { ...LIMITED, limit_num: 6, hide_info: ['limitBuy'] }, maxBuy: 7 },
    7,
    '每人限购7件',
  ],
  ['what is left of the day', { leftOfDay: '3' }, 3, '最大购买数量为3'],
  ['a limited variant', { goods: several, skuId: '11' }, 5, '该规格最大购买数量为5'],
  ['the stock of a variant', { goods: several, skuId: '12' }, 3, '最大购买数量为3'],
  ['a variant that is gone', { goods: several, skuId: '99' }, 0, '最大购买数量为0'],
  [
    'a single record in place of a list',
    { goods: { ...single, sku: { spec_sku_id: '', goods_price: 1, stock_num: 2 } } },
    2,
    '最大购买数量为2',
  ],
])('%s', (_, given, most, refusal) => {
  expect(highestCount(purchase(given))).toBe(most)
  expect(countRefusal(most + 1, purchase(given))).toBe(refusal)
  if (most) expect(countRefusal(most, purchase(given))).toBe('')
})

test.each([0, NaN])('%s pieces are none', (count) => {
  expect(countRefusal(count, purchase())).toBe('数量不能小于1')
})
