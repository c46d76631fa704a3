import { expect, test } from 'vitest'
import type { Order } from '@/components/order/api'
import type { FormField } from '@/components/page/form/fields'
import type { Line } from '@/components/content/LineList.vue'
import { factLines, formLines } from './lines'

const WORDS = { points: '积分', balance: '余额' }
const order = (given: Partial<Order>): Order => ({
  order_id: 1,
  goods: [{ goods_id: 1, name: '安娜', mobile: '138' }],
  ...given,
})
const DATED = { transport_type: 60, is_calendar_price: 1 }
const read = (lines: Line[]) => lines.map(({ label, value }) => label + value)

test.each<[Partial<Order>, string[]]>([
  [{ order_no: 'A1', create_time: '12-22', pay_type: 'zero' }, ['订单编号:A1', '下单时间:12-22']],
  [{ order_no: 'A1', create_time: '1', pay_type: '', pay_status: 10 }, ['订单编号:A1', '下单时间:1']],
  [{ order_no: 'A1', create_time: '1', pay_type: 'zero', goods: [] }, ['订单编号:A1', '下单时间:1']],
  [
    { order_no: 'A1', create_time: '12-22', pay_type: 'alipay', pay_time: '12-23', give_integral: '10.00' },
    ['订单编号:A1', '获得积分:10', '下单时间:12-22', '支付方式:支付宝', '支付时间:12-23'],
  ],
  [
    {
      order_no: 'A1',
      create_time: '1',
      pay_type: 'x',
      industy_type: 3,
      reserve_date: '2',
      reserve_date_end: '3',
    },
    ['订单编号:A1', '下单时间:1', '支付方式:余额', '入住时间:2', '离店时间:3'],
  ],
  [
    {
      order_no: 'A1',
      create_time: '1',
      pay_type: 'zero',
      ticket: { travel_date: '12-24' },
      goods: [{ goods_id: 1, name: '安娜', mobile: '138', goods: DATED }],
    },
    ['姓名:安娜', '手机号:138', '订单编号:A1', '下单时间:1', '有效期:仅限12-24使用'],
  ],
  [
    { order_no: 'A1', create_time: '1', pay_type: 'zero', goods: [{ goods_id: 1, goods: DATED }] },
    ['姓名:', '手机号:', '订单编号:A1', '下单时间:1'],
  ],
])('facts of %j', (given, lines) => {
  expect(read(factLines(order(given), WORDS))).toEqual(lines)
})

const meal = ['A', 'B', 'C'].map((balanceone, index) => ({ id: index + 1, balanceone }))

test.each<[Partial<FormField>, string[]]>([
  [{ field_type: '1', default: '' }, ['问:-']],
  [{ field_type: '4', default: 2, meal }, ['问:B']],
  [{ field_type: '5', default: '2,3', meal }, ['问:B；C']],
  [
    { field_type: '8', name: { startname: '从', endname: '到' }, default: { startappointdata: '1' } },
    ['从:1', '到:-'],
  ],
  [{ field_type: '11', address: { province: '浙江', city: '杭州', region: '西湖' } }, ['问:浙江杭州西湖']],
  [{ field_type: '12', default: [] }, ['问:-']],
  [{ field_type: '99', default: 'x' }, ['问:']],
])('an answer %j', (field, lines) => {
  expect(read(formLines([{ field_type: '1', name: '问', ...field }]))).toEqual(lines)
})
