import { expect, test } from 'vitest'
import type { CouponOffer, GoodsAnswer, RedEnvelope } from '@/components/goods/api'
import { hoursLeft, offerCards, serviceLines, shortReward } from './goodsTexts'

const stamp = (day: number) => Date.UTC(2026, 11, day, -8)
const offers = (coupon_list: object[], red_envelopes_list: object[] = []) =>
  offerCards({ coupon_list, red_envelopes_list } as unknown as GoodsAnswer)

test.each<[Partial<CouponOffer>, object]>([
  [
    { coupon_type: 10, reduce_price: '15.00', expire_type: 10, start_time: stamp(1), end_time: stamp(31) },
    { discount: 15, time: '有效期:2026.12.01-2026.12.31' },
  ],
  [{ coupon_type: 10, expire_type: 10, start_time: '', end_time: 0 }, { time: '' }],
  [
    { coupon_type: '20', discount: '8.50', expire_type: 20 },
    { discount: 8.5, time: '领取后当日可用' },
  ],
  [
    { coupon_type: 40, expire_type: 40, expire_day: 3 },
    { discount: '?', time: '领取后当日起3天内可用' },
  ],
])('a coupon %j shows as', (coupon, card) => {
  expect(offers([{ coupon_id: 1, name: '', ...coupon }])[0]).toMatchObject(card)
})

test('red envelopes stand first, the last of them at the front', () => {
  const envelope = (id: number): Partial<RedEnvelope> => ({
    id,
    name: '',
    money: '2',
    rule: 10,
    available_type: 20,
  })
  const cards = offers([{ coupon_id: 1, name: '' }], [envelope(1), envelope(2)])
  expect(cards.map(({ coupon_id: id, coupon_type: type }) => [id, type])).toEqual([
    [2, 50],
    [1, 50],
    [1, undefined],
  ])
})

test('what points can pay is the first promise', () => {
  const balance = { max_integral: '300', str: '积分', max_rebate_money: '3.00' }
  const lines = serviceLines({
    detail: {},
    balance,
    serve: [{ title: '随时退', content: '' }],
  } as unknown as GoodsAnswer)
  expect(lines.map(({ title }) => title)).toEqual(['300积分抵扣3.00元', '随时退'])
  const without = [[], { ...balance, max_rebate_money: undefined }]
  for (const one of without)
    expect(serviceLines({ detail: {}, balance: one } as unknown as GoodsAnswer)).toEqual([])
})

test('figures', () => {
  expect([shortReward('12.00'), shortReward(12.5), hoursLeft(90_061), hoursLeft(-5)]).toEqual([
    '12',
    '12.5',
    '25:01:01',
    '00:00:00',
  ])
})
