import { expect, test } from 'vitest'
import type { Order, OrderCode } from '@/components/order/api'
import { countUsable, giftMerchant, isDone, orderFacts, pictureCode, shownCodes } from './codeDisplay'

const code = (vercode_id: number, given: Partial<OrderCode> = {}): OrderCode => ({
  vercode_id,
  check_status: 0,
  is_refund: 0,
  end_time: '-1',
  check_time: 0,
  ...given,
})
const order = (given: Partial<Order> = {}): Order => ({
  order_id: 1,
  express_type: 3,
  goods: [{ goods_id: 1, total_num: 2 }],
  create_time: '12-22',
  ...given,
})

test('codes given back unused neither show nor count; with pictures of their own the open ones come first', () => {
  const vercode = [
    code(1, { check_status: 1 }),
    code(2),
    code(3, { is_refund: 30 }),
    code(4, { is_refund: 30, check_status: 2 }),
  ]
  const ids = (vercode_model?: string) =>
    shownCodes(order({ vercode, vercode_model })).map(({ vercode_id: id }) => id)
  expect([ids(), ids('2'), countUsable(order({ vercode }))]).toEqual([[1, 2, 4], [2, 1, 4], 1])
})

test.each([
  [3, '1', 1, ''],
  [3, '2', 1, 'used'],
  [3, '2', 5, ''],
  [2, '2', 0, 'used'],
  [5, 2, 0, 'open'],
])(
  'delivery %s, model %s, place %s: the first picture is of code "%s"',
  (express_type, model, place, text) => {
    const vercode = [code(1, { code: 'used', check_status: 1 }), code(2, { code: 'open' })]
    expect(pictureCode(order({ express_type, vercode_model: model, vercode }), place)).toBe(text)
  },
)

const facts = (given: Partial<Order>, one?: OrderCode) =>
  Object.fromEntries(orderFacts(order(given), one, '拾光杭州').map(([label, value]) => [label, value]))

test.each<[Partial<Order>, OrderCode | undefined, Record<string, string>]>([
  [
    {},
    code(1),
    { '平台名称:': '拾光杭州', '过期时间:': '永久有效', '核销状态:': '未核销', '核销人员:': '--' },
  ],
  [
    {},
    code(1, { check_status: 1, record: { user: null } }),
    { '核销状态:': '已核销', '核销人员:': '管理员操作' },
  ],
  [
    {},
    code(1, { check_status: 2, record: { user: {}, name: '小周' }, gift_title: '下午茶礼包' }),
    { '核销状态:': '已退款', '核销人员:': '小周', '礼包名称:': '下午茶礼包' },
  ],
  [{}, code(1, { check_status: 1, record: { user: { name: '小顾' } } }), { '核销人员:': '小顾' }],
  [{ create_time: '1800000000' }, code(1), { '下单时间:': expect.stringMatching(/^2027-01-15 /) as string }],
  [
    { create_time: undefined, createtime: 1_800_000_000 },
    code(1),
    { '下单时间:': expect.stringMatching(/^2027-01-15 /) as string },
  ],
  [{}, undefined, { '下单时间:': '12-22', '过期时间:': '--', '核销状态:': '已退款', '核销人员:': '--' }],
  [
    { express_type: 2, delivery_status: 10, store: { check_time: '0' } },
    undefined,
    { '提货状态:': '待提货', '下单时间:': '12-22', '提货时间:': '--' },
  ],
  [
    { express_type: 5, delivery_status: 20, bind_reg: { name: '小顾' } },
    undefined,
    { '提货状态:': '已收货', '我的团长:': '小顾' },
  ],
])('an order %j with %j says', (given, one, lines) => {
  expect(facts(given, one)).toMatchObject(lines)
})

test('done is what was fetched or used', () => {
  expect([
    isDone(order(), code(1)),
    isDone(order(), code(1, { check_status: 1 })),
    isDone(order(), undefined),
  ]).toEqual([false, true, true])
  expect(isDone(order({ express_type: 2, delivery_status: { value: '20' } }), undefined)).toBe(true)
})

test('a gift code belongs to the merchant that honours it', () => {
  const gift = order({ gift_business: [{ id: 1 }, { id: '2', name: '茶馆' }] })
  expect(giftMerchant(gift, code(1, { bus_ids: [2] }))?.name).toBe('茶馆')
  expect(giftMerchant(gift, code(1))).toBeUndefined()
})

test('a code of an order of two dishes is not shown as that of the first', () => {
  const goods = [
    { goods_id: 1, goods_name: '拿铁', goods_attr: '中杯', total_num: 1 },
    { goods_id: 2, goods_name: '套餐', total_num: 2 },
  ]
  expect(facts({ goods }, code(1))).toMatchObject({ '数量:': '3', '核销规格:': '拿铁 中杯' })
})
