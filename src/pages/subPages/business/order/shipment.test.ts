import { expect, test } from 'vitest'
import type { Order } from '@/components/order/api'
import { faultOf, parcelFacts, WITH_CODE, withFurther } from './shipment'

const parcel = { express_company: '城市快递', express_no: 'SF0042X', customerName: '' }

test.each([
  [{ express_company: '', express_no: '' }, '请选择物流公司！'],
  [{ express_no: '' }, '请填写物流编号！'],
  [{ express_company: WITH_CODE, express_no: '' }, '请填写京东青龙编码！'],
  [{ express_company: WITH_CODE, customerName: 'K1' }, ''],
  [{}, ''],
])('a parcel with %j', (given, refusal) => {
  expect(faultOf({ ...parcel, ...given })).toBe(refusal)
})

test.each([
  [{ express_company: '城市快递', express_no: 'CS1' }, '城市快递 CS1,SF0042X'],
  [{ express_company: '顺路快递', express_no: 'SL1' }, '顺路快递 SL1,城市快递 SF0042X'],
  [{ express_company: '城市快递', express_no: 'SF0042X' }, '城市快递 SF0042X'],
  [{}, '城市快递 SF0042X'],
])('a parcel that follows %j', (first, outcome) => {
  const { express_company, express_no } = withFurther({ order_id: 7, goods: [], ...first }, parcel)
  expect(`${express_company} ${express_no}`).toBe(outcome)
})

const address = { name: '沈一禾', phone: '13900000022', region: { city: '杭州市' }, detail: '文三路 398 号' }
const tea = { goods_id: 1, goods_attr: '50 克', total_num: 1, refund: { status: 2 } }
const cup = { goods_id: 2, goods_attr: '', total_num: 2 }
const order: Order = { order_id: 7, address, goods: [tea, cup], is_refund: 10, pay_status: { value: 20 } }

test.each<[string, Partial<Order>, boolean]>([
  [
    'written another way',
    { goods: [{ ...cup, goods_id: '2', goods_attr: undefined, total_num: '2' }, tea] },
    true,
  ],
  ['going elsewhere', { address: { ...address, detail: '古墩路 1 号' } }, false],
  ['with an item asked back', { is_refund: 20, goods: [{ ...tea, refund: { status: 1 } }, cup] }, false],
  ['with an item paid back', { is_refund: 20, goods: [{ ...tea, refund: { status: 3 } }, cup] }, false],
  ['of an order whose state is worded anew', { app_state_text: '待发货，还剩 59 分钟' }, true],
  ['of an order that is closed', { is_closed: { value: 1 } }, false],
  ['that has left already', { delivery_status: { value: 20 } }, false],
  ['whose money has gone back', { pay_status: { value: 10 } }, false],
])('a parcel %s', (_, given, isSame) => {
  expect(JSON.stringify(parcelFacts({ ...order, ...given })) === JSON.stringify(parcelFacts(order))).toBe(
    isSame,
  )
})
