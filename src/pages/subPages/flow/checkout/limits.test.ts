import { expect, test } from 'vitest'
import type { OrderGoods } from '../api'
import { countRefusal, highestCount, limitText } from './limits'
import type { Answers } from './records'
import { cardList, recordsOf } from './testRecords'

const single = { spec_type: 10, sku: [{ spec_sku_id: '', stock_num: '9' }] } as OrderGoods
const several = {
  spec_type: 20,
  sku: [
    { spec_sku_id: '11', stock_num: 9, limit_buy: 20, limit_num: 5 },
    { spec_sku_id: '12', stock_num: 3, limit_buy: 10, limit_num: 1 },
  ],
} as OrderGoods

interface Case {
  query?: Record<string, string>
  goods?: OrderGoods
  maxBuy?: unknown
  answers?: Partial<Answers>
}

const checkout = ({ query, goods = single, maxBuy, answers }: Case = {}) =>
  recordsOf(
    { order_type: '1', ...query },
    {},
    {
      preview: { goods_list: [goods], max_buy_num: maxBuy as string },
      ...answers,
    },
  )

const LIMITED = { ...single, limit_buy: 10 }
const DAY = { calendar_id: 1, date: '20270101', remainNum: '3', salePrice: 1, time_stamp: 0 }

/** "+" and typing know the same limit, and what is typed above it is told why not. */
test.each<[string, Case, number, string]>([
  ['all that is in stock', {}, 9, '最大购买数量为9'],
  ['a flash sale', { query: { order_type: '3' } }, 9, '最大购买数量为9'],
  ['a group', { query: { order_type: '2' } }, 1, '最大购买数量为1'],
  ['tiered prices', { query: { isTieredPriceGoods: '3' } }, 1, '最大购买数量为1'],
  ['the limit of the day', { answers: { hours: { daily_limit: '2' } } }, 2, '最大购买数量为2'],
  [
    '0 limits nothing',
    { goods: single, maxBuy: 0, answers: { hours: { daily_limit: 0 } } },
    9,
    '最大购买数量为9',
  ],
  ['limited goods of which the buyer has had his', { goods: LIMITED, maxBuy: '0' }, 0, '购买数量已达上限'],
  ['limited goods', { goods: LIMITED, maxBuy: '8' }, 8, '每人限购8件'],
  [
    'limited goods, paid by cards',
    { goods: LIMITED, maxBuy: '8', answers: { activityCards: cardList([{ id: 1, info_id: 1 }]) } },
    9,
    '最大购买数量为9',
  ],
  ['a limit that is shown', { goods: { ...LIMITED, limit_num: 6 } }, 6, '该规格最大购买数量为6'],
  [
    'a limit that is not',
    { goods: { ...LIMITED, limit_num: 6, hide_info: ['limitBuy'] }, maxBuy: 7 },
    7,
    '每人限购7件',
  ],
  ['a limited variant', { goods: several, query: { goods_sku_id: '11' } }, 5, '该规格最大购买数量为5'],
  ['the stock of a variant', { goods: several, query: { goods_sku_id: '12' } }, 3, '最大购买数量为3'],
  [
    'the only variant, which the address needn’t name',
    {
      goods: { ...several, sku: [{ spec_sku_id: '', stock_num: 4 }] } as OrderGoods,
      query: { goods_sku_id: '0' },
    },
    4,
    '最大购买数量为4',
  ],
  ['a variant that is gone', { goods: several, query: { goods_sku_id: '99' } }, 0, '最大购买数量为0'],
  [
    'rooms, whose stock counts by the night',
    { answers: { preview: { goods_list: [{ ...single, sku: [] }], is_reservation_many: 1 } } },
    Infinity,
    '',
  ],
  [
    'a single record in place of a list',
    { goods: { ...single, sku: { spec_sku_id: '', goods_price: 1, stock_num: 2 } } },
    2,
    '最大购买数量为2',
  ],
])('%s', (_, given, most, refusal) => {
  expect(highestCount(checkout(given))).toBe(most)
  expect(countRefusal(most + 1, checkout(given))).toBe(refusal)
  if (most) expect(countRefusal(most, checkout(given))).toBe('')
})

test('what is left of the chosen day', () => {
  const preview = { goods_list: [{ ...single, is_calendar_price: 1 }] }
  const ticket = { order_type: '1', transport_type: '60' }
  const answers = { preview, calendars: { '': [DAY] } }
  expect(highestCount(recordsOf(ticket, { days: { startDate: '2027-01-01' } }, answers))).toBe(3)
})

test.each([0, NaN])('%s pieces are none', (count) => {
  expect(countRefusal(count, checkout())).toBe('数量不能小于1')
})

test.each([
  ['1', { is_limit: 1, limit_num: 2 }, '(每人限购3件)'],
  ['2', { is_limit: 1, limit_num: 2 }, '(每人限购2件)'],
  ['2', { is_limit: 0, limit_num: 2 }, ''],
  ['2', undefined, ''],
])('an order of type %s, where a group has %o, reads "%s"', (order_type, groups, text) => {
  const preview = { goods_list: [{ ...LIMITED, limit_num: 3 }], groups }
  expect(limitText(recordsOf({ order_type }, {}, { preview }))).toBe(text)
})
