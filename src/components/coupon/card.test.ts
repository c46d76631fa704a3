import { expect, test } from 'vitest'
import { couponItemConverter } from './card'

const goods = { goods_id: 4, image: [{ file_path: 'a.png' }], sku: [{ goods_price: '9' }] }

test.each([
  [
    { suit_goods_type: 0, goods: [goods] },
    { styleType: 0, couponPrice: '15' },
  ],
  [
    { suit_goods_type: '3', goods: [goods] },
    { styleType: 1, imgUrl: 'a.png', goodsPrice: '9' },
  ],
  [
    { suit_goods_type: 4, goods: [goods, {}] },
    { styleType: 2, goods: [{ id: 4 }, { id: '' }] },
  ],
  [{ suit_goods_type: 1 }, { styleType: 2, goods: [] }],
  [
    { suit_goods_type: 1, goods: '' },
    { styleType: 2, goods: [] },
  ],
  [
    { coupon_type: 40, coupon_price: 0 },
    { couponPrice: '?', couponTypeText: '随机券' },
  ],
  [
    { coupon_type: '20', discount: 8 },
    { couponPrice: '8折', couponTypeText: '折扣券' },
  ],
])('a record with %j makes a card', (coupon, card) => {
  const record = { coupon_id: 1, coupon_type: 10, reduce_price: '15', ...coupon }
  expect(couponItemConverter(record as Parameters<typeof couponItemConverter>[0])).toMatchObject(card)
})

test.each([
  [false, '去使用'],
  [true, '领取'],
  [0, '领取'],
  ['0', '领取'],
  ['', '领取'],
  [null, '领取'],
  [undefined, '领取'],
])('a coupon whose `is_receive` is %j offers "%s"', (is_receive, btnText) => {
  expect(couponItemConverter({ coupon_id: 1, is_receive }).btnText).toBe(btnText)
})

test('a card without a layout carries no goods', () => {
  const coupon = { coupon_type: 30, reduce_price: 10, rule: 0, rule_min_money: 50, suit_goods_type: 2 }
  expect(couponItemConverter({ ...coupon, name: '运费', get_limit_type: 1, goods: [goods] })).toEqual({
    couponId: undefined,
    couponType: 30,
    couponTypeText: '运费券',
    btnStatus: 0,
    btnText: '领取',
    title: '运费',
    subtitle: undefined,
    couponPrice: 10,
    couponCondition: '满50减免10元',
    memberVisible: true,
  })
})
