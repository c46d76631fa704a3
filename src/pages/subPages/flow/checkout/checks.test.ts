import { expect, test } from 'vitest'
import type { ActivityCard, Address, Holder, OrderGoods, PickUpStore, ShopOrder } from '../api'
import { findRefusal, pickUpPhoneRefusal, type CheckedOrder } from './checks'
import { orderRecord } from './order'
import type { PackageItem } from './packages'

const address = { address_id: 7, name: '林小满', phone: '13800000000' } as Address
const goods = { goods_id: 4, goods_name: '挂耳', goods_attr: '大杯' } as OrderGoods
const holder = (fields: Partial<Holder> = {}): Holder => ({
  info_id: 1,
  name: '安娜',
  phone: '13800000000',
  ...fields,
})

/** An order that nothing stands against. */
const order = (given: Partial<CheckedOrder> = {}, query: Record<string, string> = {}): CheckedOrder => ({
  query: {
    order_type: '1',
    goods_id: '4',
    goods_sku_id: '11',
    transport_type: '20',
    is_express: '1',
    ...query,
  },
  kind: 'express',
  address,
  store: null,
  shops: [],
  goods,
  count: 2,
  skuId: '11',
  packages: [],
  coupon: null,
  remark: '',
  appointment: { time: '', storeId: '', note: '' },
  payable: '60.00',
  contact: { name: '林小满', phone: '13800000000' },
  userId: 1001,
  inviterId: '',
  usesPoints: true,
  formId: '',
  rechargeValues: [],
  hasAgreed: false,
  isMember: false,
  memberCardId: null,
  holders: [],
  cards: [],
  days: {},
  preview: { intra_region: 1, rule_success: 1 },
  error: '',
  needsAgreement: false,
  rechargeFields: [],
  appointedStore: '',
  missingDay: '',
  ...given,
})

const TICKET = { transport_type: '60', is_express: '0' }
const BOOKED = { is_reservation: '1', isPreShopping: '1' }
const dish = (fields: Partial<PackageItem>) => ({ spec_sku_id: '21', goods_num: 1, ...fields }) as PackageItem

test.each<[string, Partial<CheckedOrder>, Record<string, string>]>([
  ['', {}, {}],
  ['请阅读和勾选商品不退款协议', { needsAgreement: true, error: '已下架' }, {}],
  [
    '请选择该套餐的预约时间或者门店',
    { packages: [dish({ time: '2026/12/24' })] },
    { ...BOOKED, is_meal: '1' },
  ],
  [
    '充值信息:请输入手机号',
    { kind: '', rechargeFields: [{ txt: '', tips: '请输入手机号' }], rechargeValues: [''] },
    { transport_type: '70' },
  ],
  ['已下架', { error: '已下架', address: null }, {}],
  ['请选择收货地址', { address: null }, {}],
  ['请选择收货门店', { kind: 'self' }, {}],
  [
    '请选择收货门店',
    { kind: 'self', shops: [{ store: null } as ShopOrder] },
    { isCart: '1', is_zt: '1', transport_type: '10' },
  ],
  [
    '请填写完整提货人信息',
    {
      kind: 'self',
      store: { id: 1 } as PickUpStore,
      contact: { name: '', phone: '1' },
      preview: { order_form: { user_name: '1' } },
    },
    {},
  ],
  ['当前地址不在配送范围内,请重新选择', { preview: { intra_region: 0, rule_success: 0 } }, {}],
  ['运费计算错误', { preview: { intra_region: 1, rule_success: 0 } }, {}],
  ['请选择套餐', {}, { is_meal: '1' }],
  ['', { kind: '', packages: [dish({})], holders: [holder()] }, { ...TICKET, ...BOOKED, is_meal: '1' }],
  ['还需使用1张活动卡才能购买', { kind: '', count: 3, cards: [{}, {}] as ActivityCard[] }, TICKET],
  ['', { kind: '', cards: [{}, {}] as ActivityCard[], holders: [holder({ phone: '' })] }, TICKET],
  ['票务手机号格式不正确', { kind: '', holders: [holder({ phone: '12300000000' })] }, TICKET],
  ['', { kind: '', holders: [holder({ phone: '166****0000' })] }, TICKET],
  [
    '请先填写票务用户信息(2/2)的身份证号',
    { kind: '', goods: { ...goods, id_card: 1 }, holders: [holder({ credit_no: 'x' }), holder()] },
    TICKET,
  ],
  ['请选择预约时间', {}, BOOKED],
  ['请选择预约门店', { appointment: { time: '2026/12/24', storeId: '', note: '' } }, BOOKED],
])('"%s"', (message, given, query) => {
  expect(findRefusal(order(given, query))?.message ?? '').toBe(message)
})

test.each([{ info_id: 'fake_2' }, { phone: '' }, { phone: '12300000000' }, { credit_no: '' }])(
  'a ticket for somebody with %j leads to the form of that person',
  (fields) => {
    const holders = [holder({ credit_no: 'x' }), holder({ credit_no: 'x', ...fields })]
    const given = { kind: '' as const, goods: { ...goods, id_card: 1 }, holders }
    expect(findRefusal(order(given, TICKET))).toMatchObject({ holder: 1 })
  },
)

test('whoever fetches an order can be called', () => {
  const asked = { preview: { order_form: { phone: '1' } }, contact: { name: '', phone: '12900000000' } }
  expect(pickUpPhoneRefusal(order({ ...asked, kind: 'self' }))).toBe('手机号格式有误，请输入正确的手机号')
  expect(pickUpPhoneRefusal(order(asked))).toBe('')
})

const decode = (text: unknown) =>
  JSON.parse(new TextDecoder().decode(Uint8Array.from(atob(String(text)), (c) => c.charCodeAt(0))))

test.each<[string, Partial<CheckedOrder>, Record<string, string>, object]>([
  [
    'sent',
    {},
    {},
    {
      pay_from: 'checkout',
      express_type: 1,
      addressOrStore: 7,
      goods_num: 2,
      goods_sku_title: '大杯',
      actual_pay_price: '60.00',
      is_integral_rebate: 1,
      user_name: '林小满',
    },
  ],
  [
    'fetched',
    { kind: 'self', store: { id: 301 } as PickUpStore, usesPoints: false },
    {},
    { express_type: 2, addressOrStore: 301, is_integral_rebate: 2 },
  ],
  [
    'tickets',
    { kind: '', holders: [holder(), holder({ info_id: 2 })], days: { startDate: '2026-12-24' } },
    TICKET,
    {
      travel_date: Date.parse('2026-12-24T00:00+08:00'),
      fields: [1, 2],
      addressOrStore: '',
      express_type: undefined,
    },
  ],
  [
    'tickets paid by cards',
    { kind: '', holders: [holder()], cards: [{ info_id: 9 }] as ActivityCard[] },
    TICKET,
    { card_id: [9] },
  ],
  [
    'a sent ticket',
    { holders: [holder()] },
    { transport_type: '90' },
    { addressOrStore: 7, user_name: '安娜' },
  ],
  [
    'a stay',
    { kind: '', holders: [holder()], days: { startDate: '2026-12-24', endDate: '2026-12-26' } },
    { transport_type: '80' },
    {
      travel_date: Date.parse('2026-12-24T00:00+08:00'),
      travel_date_end: Date.parse('2026-12-26T00:00+08:00'),
    },
  ],
  [
    'a member card bought with it',
    { memberCardId: 2 },
    { goods_type: 'member_goods' },
    { memberType: '4', memberCard: 2 },
  ],
  [
    'a cart of a store',
    { shops: [] },
    { isCart: '1', cart_type: 'store_wm', store_id: '5' },
    { pay_from: 'cart', store_id: '5', cart_type: 'store_wm' },
  ],
])('the record of an order: %s', (_, given, query, fields) => {
  expect(orderRecord(order(given, query))).toMatchObject(fields)
})

test('a cart is sent shop by shop, packages with their appointments', () => {
  const rows = [{ goods_id: 4, goods_name: '', goods_sku_id: '11', total_num: 3, goods_attr: '大杯' }]
  const cart = orderRecord(order({ shops: [{ id: 2, goods_list: rows }] }, { isCart: '1' }))
  expect(decode('goods_list' in cart && cart.goods_list)).toEqual([
    {
      bus_id: 2,
      addressOrStore: 7,
      goods_list: [{ goods_id: 4, goods_num: 3, goods_sku_id: '11', goods_sku_title: '大杯' }],
    },
  ])
  const packages = [dish({ goods_id: 101, time: '2026/12/24', storeId: 3, remarkSub: '靠窗' })]
  const meal = orderRecord(order({ packages }, { ...BOOKED, is_meal: '1' }))
  expect(decode('meal_data' in meal && meal.meal_data)).toEqual([
    {
      goods_id: 101,
      num: 1,
      goods_sku_id: '21',
      remarks: '靠窗',
      id: 3,
      time: Date.parse('2026-12-24T00:00+08:00'),
    },
  ])
})
